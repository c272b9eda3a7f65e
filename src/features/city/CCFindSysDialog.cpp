/*
 * Lists the activities for which the player can buy more, and buys one after he has confirmed the
 * price. `findable` filters the configured entries by the flags in `G::s_findInfoShowState`, and
 * `CCFindSysView` draws one row for each that is left. A click passes the entry's ident through
 * `OnClick`, the question and `find` to the server, and `found` announces the result. The dialog
 * watches the flags and rebuilds the whole list when they change.
 */
#include "features/city/CCFindSysDialog.h"

#include "config/lookups/city.h"
#include "net/messages/city_life.h"
#include "state/character.h"
#include "state/economy.h"
#include "state/income_finder.h"
#include "state/Season.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCOKDialog.h"
#include "ui/eachChange.h"

static const Opens<CCFindSysDialog> NAMELESS;

using Find = Protocol::Packet_C2S_IncomeFind;

// Returns the entry's text. Adapts the amounts in it to the season, the VIP level and the level of the main building.
// `isOffered` is false if the player has just bought the entry.
static std::string describe(const CCXMLData& entry, bool isOffered) {
    const int season = G::gameTime.season, level = G::mainLevel();
    std::string text = entry.text("text");
    // Replaces a number inside the finished sentence, so `from` must be the exact digits that the
    // configured text contains. If the text changes there, change the numbers below too.
    const auto grow = [&text](bool grows, const char* from, const char* to) {
        if (grows) CCDataTools::replaceStr(text, from, to);
    };
    switch (entry.number("ident")) {
        case Find::Levy: grow(season == Season::Autumn, "12", "15"); break;
        // Don't use `harvestsOfADay` here: it rises in autumn, but the number in this text rises in winter.
        case Find::Harvest: grow(season == Season::Winter, "5", "7"); break;
        // An offered entry says 8 up to level 229, 12 from level 230 and 16 from level 280. After
        // a purchase the text keeps its 8 at each level.
        case Find::Jars: grow(isOffered && level > 229, "8", level > 279 ? "16" : "12"); break;
        // The higher amount starts at VIP level 5.
        case Find::AncientCity: grow(G::charInfo.vipLevel > 4, "3", "4"); break;
    }
    return text;
}

static std::vector<CCXMLData> findable() {
    // Recalculates the flags first; the filter below would otherwise use those of an earlier
    // state.
    G::getInComeFindNeedShow();
    std::vector<CCXMLData> entries = CCDataTools::getFindTypeData();
    size_t place = 0;
    std::erase_if(entries, [&place](const CCXMLData&) {
        // Counts the positions of the unfiltered list. A removed entry still uses up its index, so
        // the flags stay matched to the entries.
        const size_t which = place++;
        // An entry beyond the end of the flag array is removed. The size test must come first,
        // since it protects the array access after it.
        return which >= std::size(G::s_findInfoShowState) || !G::s_findInfoShowState[which];
    });
    return entries;
}

class CCFindSysView : public CCDialogViewUiExt {
public:
    CCFindSysView(std::vector<CCXMLData> entries, Callback<int> chosen)
        : CCDialogViewUiExt(0, 0), m_entries(std::move(entries)), m_chosen(std::move(chosen)) {}

private:
    CCSize OnInit() override;
    void OnClick(int type) override { m_chosen(type); }

    const std::vector<CCXMLData> m_entries;
    const Callback<int> m_chosen;
};
// Rows go downwards from y -20 in steps of 70. The returned height tells the list how far it can
// scroll: 6 entries need 420, more than the 340 that `updateSysView` gives the view.
CCSize CCFindSysView::OnInit() {
    auto* menu = add(m_content, make<MyMenu>());
    float y = -20;
    for (const CCXMLData& entry : m_entries) {
        addTextBtn(menu, {entry.number("ident"), "c208", "find.sys.text1", {495, y}, ccColor3B{197, 197, 135}});
        addLabel(m_content, describe(entry, true), {215, y}, Green, AlignLeft, 14);
        y -= 70;
    }
    return {0, 70 * float(m_entries.size())};
}

CCFindSysDialog::CCFindSysDialog() {
    CCSprite* panel = addSprite(this, "UI/a/a228.png", {400, 240});
    const CCPoint half = middle(panel);
    addLabel(this, game_str("find.sys.text1"), {400, 228 + half.y}, {197, 197, 135}, 18);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10), {0, "c52", "", CCPoint{400, 240} + half},
               {this, &CCFindSysDialog::menuCloseCallback});
    m_upMarker = addSpriteFrame(this, "d360.png", {377 + half.x, 265});
    m_downMarker = addSpriteFrame(this, "d361.png", {377 + half.x, 215});
    updateSysView();
    // `to_array` copies the flags, so a later sample can be compared with an earlier one although
    // both come from the same global array.
    const auto offered = [] {
        G::getInComeFindNeedShow();
        return std::to_array(G::s_findInfoShowState);
    };
    eachChange(this, offered, [this] { updateSysView(); });
}
void CCFindSysDialog::updateSysView() {
    // Remove the old view before the test for an empty list. Otherwise the last entry would stay
    // on the screen after it has become unavailable.
    discard(m_view);
    const auto entries = findable();
    m_upMarker->setVisible(entries.size() > 5);
    m_downMarker->setVisible(entries.size() > 5);
    if (entries.empty()) return;
    m_view =
        addList(make<CCFindSysView>(entries, Callback<int>(this, &CCFindSysDialog::OnClick)), {215, 55}, {380, 340});
}

void CCFindSysDialog::OnClick(int type) {
    // This price appears only in the question. The request carries just the type, so changing the
    // number here doesn't change what is charged.
    constexpr int price = 10;
    ask([this, type] { find(type); }, 50)
        ->setStr(game_str("find.sys.text2", price, CCDataTools::getFindTypeXmlNode(type).text("name")));
}
void CCFindSysDialog::find(int type) {
    request(Find{uint32_t(type)}, {S_2_C_INCOME_FIND}, [this, type] { found(type); });
}
void CCFindSysDialog::found(int type) {
    // Announces the purchase only if the global id names the type of this request. The lambda in
    // `find` has kept that type since the click.
    if (G::s_curFindInfoId != type) return;
    toast(game_str("find.sys.text1") + describe(CCDataTools::getFindTypeXmlNode(type), false));
}
