/*
 * Narrows the recruits by skill type and quality before the base class shows them in pages, and
 * finds a general by a part of his name. Each filter keeps its value in a member, and
 * `showFitting` reads both to build the list. The search looks through this filtered list only, so
 * it does not find a recruit whom a filter hides.
 */
#include "features/recruiting/NewRecruitePanel.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/lookups/skills.h"
#include "config/numberedKey.h"
#include "features/handbook/CCHandBookDialogExt.h"
#include "state/recruiting.h"
#include "ui/CheckBox.h"
#include "ui/TextFieldTTFDefaultTest.h"

// Three rows of three buttons show nine recruits on a page.
NewRecruitePanel::NewRecruitePanel() : RecruitePanel({"UI/a/a665.png", 3, 194, {180, 100}, 138, {95, 40}}) {
    const CCSize size = m_back->getContentSize();
    addLabel(m_back, game_str("dialog.recruit.generalSearch"), {size.width / 2, size.height - 11}, Straw, 14);
    addPlate(m_back, "UI/a/a655.png", {238, 235}, game_str("dialog.recruit.title1"), Straw, 14);

    Choices choices;
    for (const CCXMLData& type : CCDataTools::getSkillType().children("Type"))
        choices.emplace_back(type.number("ident"), type.text("name"));
    addFilter(m_skillType, "dialog.recruit.skillType", 360, choices);
    choices.clear();
    // Quality 5 uses the text with number 4, since the texts are numbered without a gap. The
    // filter value stays 5.
    for (const int quality : {1, 2, 3, 5})
        choices.emplace_back(quality, game_str(numberedKey("dialog.recruit.quality%d", std::min(quality, 4))));
    addFilter(m_quality, "dialog.recruit.quality", 310, choices);
    addSearch();
}

// The callbacks of the boxes keep a reference to `filter`, so it must live as long as they do.
// Pass a member, not a local variable.
void NewRecruitePanel::addFilter(int& filter, const char* key, float y, const Choices& choices) {
    addLabel(this, game_str(key), {18, y - 3}, Cream, AlignLeft, 19);
    auto* menu = add(this, make<MyRadioMenu>(), {}, 10);
    float x = 100;
    for (const auto& [value, name] : choices) {
        CCMenuItem* box = addCheckBox(*this, menu, {value, "c206", "", {x, y}});
        addLabel(box, name, {50, 30}, White, AlignLeft, 20);
        box->setCallback([this, &filter, menu, value] {
            // Pressing the active box again removes the filter: with 3 active, a press on 3 gives
            // 0, and a press on 2 gives 2.
            filter = filter == value ? 0 : value;
            for (const CCNode* one : menu->getChildren()) tick(one, one->getTag() == filter);
            showFitting();
        });
        x += 90;
    }
}
void NewRecruitePanel::addSearch() {
    addSpriteFrame(this, "d758.png", {194, 270}, Middle, 3);
    m_searchField = addTextField(
        this, {.at = {170, 262}, .touchArea = {90, 255, 205, 25}, .anchor = BottomLeft, .size = 18, .most = 9},
        {this, &NewRecruitePanel::searchNameTyped}, 4);
    m_searchField->getField()->setColor({217, 217, 179});
    addTextBtn(m_menu, {0, "c208", "dialog.cg.search", {355, 270}, Straw, 15}, {this, &NewRecruitePanel::search});
    addTextBtn(m_menu, {0, "c333", "dialog.recruit.handbook", {445, 270}, Straw, 15}, [] {
        CCHandBookDialogExt::addDialogToScene();
    })->setScaleX(0.9f);
}

// `showFitting` clears the selection, so the id is saved first. If the general still fits the
// filters, he is selected again and his page is shown; otherwise nobody is selected.
void NewRecruitePanel::updateRecruitePanel() {
    const uint32_t chosen = getSelected();
    showFitting();
    const auto place = std::ranges::find(m_shown, chosen);
    if (place != m_shown.end()) choose(size_t(place - m_shown.begin()));
}
void NewRecruitePanel::showFitting() {
    std::vector<uint32_t> fitting;
    for (const uint32_t id : G::recruitGeneralList) {
        // A filter of 0 lets every general pass. With quality 3 and skill type 0, the generals of
        // quality 3 remain, whatever their skills.
        const bool hasQuality = !m_quality || CCDataTools::getGeneralQualityByGeneralId(int(id)) == m_quality;
        const bool hasSkill = !m_skillType || CCDataTools::getGeneralSkillDamageTypeByGeneralId(int(id)) == m_skillType;
        if (hasQuality && hasSkill) fitting.push_back(id);
    }
    showGenerals(std::move(fitting));
}

// Unchanged text does not start a second search here, whereas the button repeats it.
void NewRecruitePanel::searchNameTyped() {
    if (m_searchField->getText() != m_lastSearch) search();
}
void NewRecruitePanel::search() {
    // The text is stored even if it is empty. When the player clears the field and types the same
    // name again, it therefore counts as new.
    const std::string& name = m_lastSearch = m_searchField->getText();
    if (name.empty()) return;
    // The first match in list order wins. The text may stand anywhere in the name or in its
    // spelling.
    const auto found = std::ranges::find_if(m_shown, [&](uint32_t id) {
        const CCXMLData row = CCDataTools::getGeneralInfo(int(id));
        return row.text("nameSpell").find(name) != std::string::npos ||
               row.text("name").find(name) != std::string::npos;
    });
    if (found == m_shown.end()) return refuse("dialog.recruit.error111");
    choose(size_t(found - m_shown.begin()));
}
