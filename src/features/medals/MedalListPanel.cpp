/*
 * Shows the medals that the player can pick from and turns his choice into a purchase or into
 * wearing the medal. `MedalList` draws the rows and passes a tapped medal's id to one of two
 * callbacks, for choosing it or for showing it. `MedalListPanel` stores the chosen id, and its one
 * button either buys that medal or puts it on, depending on whether the player owns it. After a
 * purchase, the panel requests the medals again and builds a new list from them.
 */
#include "features/medals/MedalListPanel.h"

#include <set>

#include "config/lookups/entries.h"
#include "features/medals/CCMedalShowArea.h"
#include "features/medals/Medals.h"
#include "net/messages/character.h"
#include "net/messages/medals.h"
#include "state/medals.h"
#include "ui/CCOKDialog.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

// `OnInit` uses this both as the step between rows and for the total height, so the two agree.
static constexpr float RowHeight = 114;
static constexpr int ShowButton = 1 << 16;  // the tag of a "Show" button is this number plus the medal's id

// Returns the medals for the list. Leaves out those that the player wears, and the two ingredients of each of his
// senior medals.
static std::vector<int> listedMedals() {
    // The set must be complete before the second loop, because an ingredient may stand in
    // `G::medalList` before the medal made from it.
    std::set<int> used;
    for (const MedalInfo& medal : G::medalList) {
        // Only a medal with a level hides its ingredients.
        if (medal.level == 0) continue;
        const CCXMLData row = CCDataTools::getMedalInfo(medal.id);
        used.insert({row.number("mm1"), row.number("mm2")});
    }
    std::vector<int> medals;
    for (const MedalInfo& medal : G::medalList)
        if (!used.contains(medal.id) && !Medals::slotOf(medal.id)) medals.push_back(medal.id);
    return medals;
}

MedalList::MedalList(CCRect view, Callback<int> chosen, Callback<int> shown)
    : m_area(view), m_chosen(std::move(chosen)), m_shown(std::move(shown)) {}
// Adds the rows from top to bottom and returns the height that they need: three medals give 342.
// `at` is a row's bottom left corner, so it moves down before each row is added, not after.
CCSize MedalList::OnInit() {
    m_menu = add(m_content, make<MyMenu>());
    const std::vector<int> medals = listedMedals();
    CCPoint at = m_area.origin + CCPoint{(m_area.size.width - 345) / 2 - 20, -40};
    for (const int id : medals) {
        at.y -= RowHeight;
        addRow(id, at);
    }
    return {0, RowHeight * float(medals.size())};
}
// True if the player meets conditions of this type at once, so there is no progress to show.
static bool isMetAtOnce(int conditionType) {
    return conditionType == 4 || (conditionType >= 11 && conditionType <= 13) || conditionType == 16 ||
           conditionType == 17 || (conditionType >= 22 && conditionType <= 27);
}
// Expects an id from `G::medalList`, because the progress text uses the result of `Medals::find`
// without a null check.
void MedalList::addRow(int medalId, CCPoint at) {
    const CCXMLData medal = CCDataTools::getMedalInfo(medalId);
    const int level = Medals::levelOf(medalId);
    auto* row = make<CCMenuItemSprite>(makeSprite("UI/a/a867_4.png"), makeSprite("UI/a/a867_4.png"),
                                       Callback<CCObject*>(this, &MedalList::menuBtnCallback));
    // `OnClick` gets this tag and also finds the row by it.
    row->setTag(medalId);
    row->setAnchorPoint(BottomLeft);
    add(m_menu, row, at);
    const CCSize size = row->getContentSize();
    // Returns the point where the text ends.
    const auto addText = [&](const std::string& text, CCPoint place, ccColor3B color, CCPoint anchor = LeftMiddle) {
        CCLabel* label = add(row, make<CCLabel>(text, 14.f), place);
        label->setAnchorPoint(anchor);
        label->setColor(color);
        // The part of the text to the right of `place` depends on the anchor. A label 40 wide ends
        // 40 further right with `LeftMiddle`, but only 20 further with `Middle`.
        return place + CCPoint{label->getContentSize().width * (1 - anchor.x), 0};
    };
    const std::string name = medal.text("name") + (level > 0 ? " Lv" + to_str(level) : "");
    add(row, make<CCLabel>(name, 14.f), {size.width / 2, size.height - 13})->setColor({0, 204, 255});
    CCSprite* icon = addSpriteFrame(row, Medals::frameOf(medal), {50, 40});
    float y = 70;
    for (const auto& [effect, value] : Medals::getMedalEffect(medalId)) {
        addSpriteFrame(row, "d1057_3.png", {120, y});
        // The inner call draws the name first, and its result is where the value starts.
        addText(value, addText(effect, {130, y}, White), White);
        y -= 30;
    }

    if (Medals::isOwned(medalId)) {
        addSprite(row, "UI/a/a220.png", {size.width - 15, size.height - 17});
        // The button is a child of the menu, not of the row, so its place is counted from `at`.
        // Medal 12 gives it the tag 65548, which can't be mistaken for the row's tag 12.
        addTextBtn(m_menu, {ShowButton + medalId, "c223", "eq9", at + CCPoint{300, 20}, Yellow, 16});
        return;
    }
    constexpr ccColor3B grey{179, 179, 179};
    icon->setOpacity(100);
    const CCXMLData condition = medal.child("Condition");
    const auto after = [&](const char* key, float height) {
        return addText(game_str(key), {150, height}, grey, Middle) + CCPoint{10, 0};
    };
    // Shows the progress as "3/10", for example, unless the condition has no progress to show.
    addText(isMetAtOnce(condition.number("conditionType"))
                ? game_str("dialog.medal.text5")
                : to_str(Medals::find(medalId)->progress) + "/" + condition.text("count"),
            after("dialog.medal.text3", 47), Leaf);
    addText(medal.text("desc"), after("dialog.medal.text4", 26), grey);
}
void MedalList::OnClick(int tag) {
    // Showing a medal returns early, so the frame and the choice stay as they are.
    if (tag >= ShowButton) return m_shown(tag - ShowButton);
    discard(m_frame);
    CCNode* row = m_menu->getChildByTag(tag);
    // The frame is a child of the row, so it moves along when the list scrolls.
    m_frame = addSpriteFrame(row, "d601_1.png", middle(row), Middle, 111);
    m_chosen(tag);
}

MedalListPanel::MedalListPanel(int slot) : m_slot(slot) {
    addPanel("UI/a/a208.png", {0, 0});
    const CCSize size = m_panel->getContentSize();
    addLabel(m_panel, game_str("dialog.medal.title4"), {size.width / 2, size.height - 11}, Straw, 14);
    m_actionButton = addTextBtn(
        m_menu,
        {0, {"c47", 3}, slot ? "dialog.medal.text6" : "dialog.medal.text8", middle(m_panel) - CCPoint{0, 180}, Cream},
        {this, &MedalListPanel::menuEquipCallback});
    // Must exist before `updateInfos` runs, which hands it to the new list as a callback target.
    m_showArea = add(this, make<CCMedalShowArea>(), {600, 100}, 4);
    updateInfos();
    // Listen to every answer: it may belong to a purchase that the player made before he reopened the list.
    await({S_2_C_BUY_MEDAL}, &MedalListPanel::waitBuyMedal, EachTime);
}
// Replaces the whole list, so the rows reflect the current `G::medalList`.
void MedalListPanel::updateInfos() {
    discard(m_list);
    const CCSize size = m_panel->getContentSize();
    // The list starts 55 above the panel's lower edge and is 80 shorter than the panel, which
    // leaves 25 free at the top.
    const CCRect view{m_panel->boundingBox().origin + CCPoint{0, 55}, {size.width, size.height - 80}};
    m_list = addList(make<MedalList>(view, Callback<int>(this, &MedalListPanel::choose),
                                     Callback<int>(m_showArea, &CCMedalShowArea::showItem)),
                     view.origin, view.size, 2);
    // The new list has no framed row, so nothing may count as chosen. `menuEquipCallback` ignores
    // taps while this is 0.
    m_medalId = 0;
}

// Selects a medal. If the player doesn't own it, the button below the list can buy it, provided that his level is high
// enough. If he owns it, the button can put it on, but only if the list was opened for a slot.
void MedalListPanel::choose(int medalId) {
    m_medalId = medalId;
    m_showArea->setVisible(false);
    const bool isOwned = Medals::isOwned(medalId);
    getTextBtnLabel(m_actionButton)
        ->setString(game_str(isOwned && m_slot > 0 ? "dialog.medal.text6" : "dialog.medal.text8"));
    // `refusesForLevel` also shows its message, so tapping a medal that needs a higher level both
    // disables the button and tells the player why.
    m_actionButton->setEnabled(isOwned ? m_slot > 0 : !refusesForLevel(CCDataTools::getMedalInfo(medalId)));
}
// Returns true after telling the player which level he needs. A level equal to the needed one is
// enough.
bool MedalListPanel::refusesForLevel(const CCXMLData& medal) {
    const int needed = medal.number("level");
    if (G::mainLevel() >= needed) return false;
    refuse("dialog.medal.text12", needed);
    return true;
}
void MedalListPanel::menuEquipCallback(CCObject*) {
    if (m_medalId == 0) return;
    if (!Medals::isOwned(m_medalId)) return askToBuy();
    // The panel closes when the answer arrives, but `tellForceChange` runs right after the request
    // is sent.
    request(
        Packet_C2S_HandleMedal{uint32_t(m_medalId), uint32_t(m_slot)}, {S_2_C_MEDAL_HANDLE},
        [this] { removeFromParent(); }, Quietly);
    tellForceChange();
}

void MedalListPanel::askToBuy() {
    const CCXMLData medal = CCDataTools::getMedalInfo(m_medalId);
    if (refusesForLevel(medal)) return;
    const int price = Medals::priceOf(medal);
    // Keeps the id and the price that the question names, even if the player chooses another medal
    // meanwhile. The panel may be gone when he agrees, hence the weak pointer. The gold is checked
    // only then, because it may have changed too.
    const auto agreed = [panel = Weak<MedalListPanel>(this), medalId = m_medalId, price] {
        if (int64_t(G::charInfo.gold) < price) return refuse("politics.notgoal");
        if (panel) panel->buy(medalId);
    };
    addToScene(make<CCOKDialog>(agreed, game_str("dialog.medal.text9", price, medal.text("name")),
                                game_str("dialog.medal.text10")),
               2048);
}
// Passes no handler, because the constructor's `await` already sends each answer to
// `waitBuyMedal`.
void MedalListPanel::buy(int medalId) { request(Packet_C2S_BuyMedal{uint16_t(medalId)}, {S_2_C_BUY_MEDAL}); }
void MedalListPanel::waitBuyMedal() {
    if (G::s_buyMedal.result != Packet_S2C_BuyMedal::Bought) return refuse("dialog.medal.text11");
    // The list is rebuilt only after the fresh medal data has arrived, otherwise it would still
    // show the old state.
    request(Packet_C2S_LoadMedalInfo(), {S_2_C_MEDAL_INFO}, &MedalListPanel::updateInfos, Quietly);
}
