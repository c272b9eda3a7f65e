/*
 * Builds the list of one camp and turns the server's usage counts into rates and percentages. The
 * table is filtered by camp and search text, then reduced to one entry for each name, and a
 * selected entry is passed to the handbook dialog. The functions for rates are static because the
 * dialog and the popularity list use them too.
 */
#include "features/handbook/CCHandBookView.h"

#include <cstdio>
#include <cstdlib>
#include <set>

#include "config/lookups/entries.h"
#include "features/handbook/CCHandBookDialog.h"
#include "state/handbook.h"
#include "ui/NumberTexts.h"

float CCHandBookView::getGeneralUserRate(int generalId) {
    const auto& all = G::s_allGeneralUsedInfo;
    const auto used = std::ranges::find(all, uint32_t(generalId), &Protocol::GeneralUsedInfo::generalId);
    const int players = G::s_generalUserNum.userNum;
    return used == all.end() || players == 0 ? 0 : float(int32_t(used->usedCount)) / float(players);
}
float CCHandBookView::getCombinedRate(const std::vector<CCXMLData>& generals) {
    float sum = 0;
    for (const CCXMLData& general : generals) sum += getGeneralUserRate(general.number("ident"));
    // The shares of namesakes are simply added, so the sum can pass 1: 0.7 and 0.5 give 1.2, which
    // becomes 1.
    return std::clamp(sum, 0.f, 1.f);
}
std::string CCHandBookView::addBili(float rate) {
    const std::string rounded = withDecimals(rate * 100, 2);
    // Reading the rounded text back as a number drops its trailing zeros: 0.125 becomes "12.50"
    // and then "12.5%".
    return to_str(double(std::strtof(rounded.c_str(), nullptr))) + "%";
}

// Returns the generals of this camp who match the search. If there are none, searches the next camps until it finds
// some.
std::vector<CCXMLData> CCHandBookView::getGeneralInfoByGeneralType(int camp) const {
    constexpr int camps = 5;
    const std::vector<CCXMLData> all = CCDataTools::getXMLRootData(XML_NAME::General).children("General");
    const auto fits = [this](const std::string& text) { return text.find(m_searchKey) != std::string::npos; };
    std::vector<CCXMLData> found;
    // The camp number wraps round: from camp 4 the search goes on with 0, 1, 2 and 3. It stops at
    // the first camp with a match.
    for (int tries = 0; tries < camps && found.empty(); ++tries)
        for (const CCXMLData& general : all)
            if (general.number("camp") == (camp + tries) % camps &&
                (fits(general.text("nameSpell")) || fits(general.text("name"))) &&
                general == CCDataTools::getGeneralInfo(general.number("ident")))
                found.push_back(general);
    std::sort(found.begin(), found.end(), G::generalXMLCmp);
    return found;
}

CCSize CCHandBookView::OnInit() {
    std::set<std::string> names;
    for (const CCXMLData& general : getGeneralInfoByGeneralType(m_camp)) {
        // Taken before the insertion, so a repeated name uses no place and leaves no gap in the
        // grid.
        const size_t place = names.size();
        if (names.insert(general.text("name")).second)
            addHead(general, {83 + 140 * float(place % 3), -50 - 150 * float(place / 3)});
    }
    chooseFirst();
    return {0, 150 * float((names.size() + 2) / 3)};
}
void CCHandBookView::addHead(CCXMLData general, CCPoint at) {
    CCMenuItem* button = addChoice(general.number("ident"), {"c346", 3}, at);
    const float centre = middle(button).x;
    addLabel(button, general.text("name"), {centre, 125}, handBookColorOf(general));
    addHandBookHead(button, general, {70, 68}, 76);
    const std::vector<CCXMLData> namesakes = CCHandBookDialog::getGeneralInfoByName(general.text("name"));
    // The details can show a namesake who has no entry of his own. This lets a redrawn list find
    // the entry for his id.
    for (const CCXMLData& namesake : namesakes) standFor(namesake.number("ident"), button);
    const float rate = getCombinedRate(namesakes);
    CCSprite* bar = addSpriteFrame(button, "b52_1.png", {centre, 15});
    // The bar is scaled from near its left end, and a rate of at most 1 keeps it from growing past
    // its full width.
    addSpriteFrame(bar, "b52_2.png", {5, 10}, {0.01f, 0.5f})->setScaleX(rate);
    addLabel(bar, game_str("general.handbook.text5") + " " + addBili(rate), middle(bar));
}
void CCHandBookView::chosen(int generalId) { CCHandBookDialog::pThis->updateGeneralInfo(generalId); }
