/*
 * Builds and fills the parts that the panels for a general have in common. A derived class first
 * calls the `add...` methods to create the portrait, rows, tips and show area. After that,
 * `updateGeneralInfo` shows a general by his id, while the `showGeneral` functions turn the values
 * of a chat link into a `GeneralDetails`. Both ways lead through the virtual `show` for the values
 * and `showButtons` for the buttons. `m_generalId` ties them together: the buttons act on it, and
 * it is 0 for a general from a chat link.
 */
#include "features/general_panels/GeneralView.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "features/epiphany/CCSecondEpiphqnyDialog.h"
#include "features/epiphany/CCThirdEpiphqnyDialog.h"
#include "features/general_panels/CCDecomposeGeneralDialog.h"
#include "features/general_panels/CCGeneralShowArea.h"
#include "features/general_panels/GeneralDetails.h"
#include "features/general_panels/GeneralTips.h"
#include "net/messages/generals.h"
#include "state/decompose.h"
#include "state/epiphany.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/general_training.h"
#include "state/ownGeneral.h"
#include "ui/Captions.h"
#include "ui/CCDialogBase1.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

static constexpr int SeaLevelTag = 111;

// Layout

void GeneralView::addPortrait(CCMenu* menu, CCPoint at) {
    iconItem =
        add(menu, make<CCMenuItemSprite>(makeSprite("UI/a/a113.png"), makeSprite("UI/a/a113.png"), nullptr), at, 1);
    iconItem->setScale(1.1f);
    m_portrait = add(iconItem, makeSprite("d756.png"), middle(iconItem), 1);
    // The portrait is a child of the scaled item, so its final scale is 1.1 * 0.8 = 0.88.
    m_portrait->setScale(0.8f);
    // Stays hidden until `show` has a picture for it.
    m_portrait->setVisible(false);
}
void GeneralView::addRows(CCNode* parent, CCPoint at, const std::string& key, std::initializer_list<Row> rows) {
    constexpr float height = 27;
    m_rows = add(parent, make<CCNode>(), at);
    m_rowMenu = add(m_rows, make<MyMenu>());
    int number = 0;
    for (const auto& [value, color, picture] : rows) {
        const CCPoint place{0, -height * float(++number)};
        // The rows of the occupation and the skill become menu items, so that they can react to
        // touches. Their pointers are kept in `m_SoldierItem` and `m_skillItem`. The other rows
        // are plain sprites.
        CCMenuItem** const item = value == &GeneralView::m_occupation ? &m_SoldierItem
                                  : value == &GeneralView::m_skill    ? &m_skillItem
                                                                      : nullptr;
        constexpr const char* bar = "UI/a/a111.png";
        if (item)
            *item = add(m_rowMenu, make<CCMenuItemSprite>(makeSprite(bar), makeSprite(bar), nullptr), place);
        else
            addSprite(m_rows, bar, place);
        // This holds the key, not the text. For the third row, "general.newinfo.label%d" becomes
        // "general.newinfo.label3".
        std::string caption = key;
        CCDataTools::replaceStr(caption, "%d", to_str(number));
        addLabel(m_rows, game_str(caption), place + CCPoint{-55, 0}, colorOfText(caption), 14);
        if (picture) addSpriteFrame(m_rows, picture, place + CCPoint{15, 0});
        // Stores the label in the field that the row names. `show` writes to these fields without
        // checking them, so the rows have to cover each label that it uses, apart from `m_name`,
        // which is not created here.
        this->*value = addLabel(m_rows, "", place + CCPoint{15, 0}, color, 14);
    }
}
void GeneralView::addSeaLevel(const std::string& level) {
    // Removes the row of an earlier call, so that two rows never lie on top of each other.
    m_rows->removeChildByTag(SeaLevelTag);
    // This is the place of an eighth row in `addRows`: 8 * 27 = 216. A panel with more than seven
    // rows would collide with it.
    CCSprite* row = addSprite(m_rows, "UI/a/a111.png", {0, -216});
    row->setTag(SeaLevelTag);
    addLabel(row, game_str("general.info.label10"), middle(row) + CCPoint{-55, 0}, Cream, 14);
    addLabel(row, level, middle(row) + CCPoint{15, 0}, SkillBlue, 14);
}
void GeneralView::addShowArea(CCNode* parent, CCPoint at) {
    m_showArea = add(parent, make<CCGeneralShowArea>(), at, 4);
    // `showButtons` asks the area whether it is visible, so the area has to exist before the first
    // general is shown.
    m_showArea->setVisible(false);
}
void GeneralView::addTips(CCNode* parent) {
    m_growthTip = add(parent, make<GrowthTip>(), {}, 15);
    m_soldierTip = add(parent, make<SoldierTip>(), {}, 15);
    hideTips();
}
void GeneralView::hideTips() {
    m_growthTip->setVisible(false);
    m_soldierTip->setVisible(false);
}

// Values, and which buttons are visible

void GeneralView::updateGeneralInfo(uint32_t id, bool isFromColumn, CCGeneralsPanel* column) {
    m_isFromColumn = isFromColumn;
    // Reset before the id is looked up. If the table doesn't contain the id, the method ends with
    // 0 here, and `epiphqnyCallback` then opens nothing.
    m_generalId = 0;
    const GeneralDetails general(id);
    if (!general.row) return;
    // Has to be set before `show` and `showButtons`, because `isListed` and the buttons work with
    // it.
    m_generalId = id;
    m_column = column;
    show(general);
    showButtons(&general);
}

void GeneralView::show(const GeneralDetails& general) {
    CCReourceManager::spriteChangeFile(m_portrait, "Image/" + general.row.text("icon"), "d756.png");
    m_portrait->setVisible(true);
    // The level at sea belongs to the previous general. For this reason `showRecord` adds the new
    // row after `show`, not before.
    m_rows->removeChildByTag(SeaLevelTag);
    // Clears whatever was attached to the portrait of the previous general. A grade has to be
    // added after this point, or it is lost.
    m_portrait->removeAllChildren();
    m_name->setColor(general.nameColor());
    m_name->setString(general.nameAndLevel());
    m_leader->setString(to_str(general.leader));
    m_strength->setString(to_str(general.strength));
    m_intellect->setString(to_str(general.intellect));
    m_soldiers->setString(outOf(general.soldiers, general.maxSoldiers));
    m_occupation->setString(general.occupation().text("name"));
    m_skill->setString(general.skillName());
    m_growthTip->show(general);
    m_soldierTip->show(general);
}
void GeneralView::addGrade(const GeneralDetails& general) {
    CDialogButtonWidget::addGeneralTag(m_portrait, general.quality());
}

static bool contains(const auto& list, uint32_t id) {
    // The cast allows lists of signed and unsigned ids to be compared with `id` in the same type.
    return std::ranges::any_of(list, [&](auto one) { return uint32_t(one) == id; });
}
void GeneralView::showButtons(const GeneralDetails* general) {
    // `general` is null for a general from a chat link, which hides the epiphany button. Otherwise
    // the button needs a type other than 6 and 7, and a `nextId` above 0.
    const int type = general ? general->row.number("type") : 0;
    ::show(m_epiphanyButton, general && type != 6 && type != 7 && general->row.number("nextId") > 0);
    ::show(m_showButton, isListed());
    showDecomposeButton();
    // The list of chat channels may still be open for the previous general. A tap on a channel must now post the
    // general that the panel shows.
    if (m_showArea->isVisible()) isListed() ? m_showArea->showItem(m_generalId) : m_showArea->setVisible(false);
}
bool GeneralView::isListed() const { return isHired(m_generalId); }
// Shows the reset button only while an event offers to reset this general. Each offer can be used once.
void GeneralView::showDecomposeButton() {
    ::show(m_decomposeButton, m_owner && G::s_demoteStateExt != 0 && isListed() &&
                                  contains(G::s_totalGenerals, m_generalId) &&
                                  !contains(G::s_rebuildGeneralInfo.generalIds, m_generalId));
}

// A general from a chat link

void GeneralView::describe(GeneralDetails& general, int level, const std::string& name, int skillId, int occupationId) {
    // The player may own a general with the same id, and the constructor has then filled in the
    // player's own values. They don't apply to the general in the link, so they are replaced here.
    // The attributes are left to the callers.
    general.own = nullptr;
    general.level = level;
    general.soldiers = general.skillLevel = 0;
    general.name = name.empty() ? general.row.text("name") : name;
    general.skillId = skillId == -1 ? general.row.number("skillId") : skillId;
    if (occupationId != -1) general.occupationId = occupationId;
    // Uses the occupation, so `occupationId` has to be final by now. At level 10, with an increase
    // of 50 and a base of 300, the maximum is 9 * 50 + 300 = 750.
    general.maxSoldiers =
        (level - 1) * general.occupation().number("soldierNumIncrease") + general.row.number("soldierNum");
}
void GeneralView::showRecord(const GeneralDetails& general, int seaLevel) {
    m_isFromColumn = false;
    m_generalId = 0;
    // Runs before the row is checked, so the buttons are updated even if the table doesn't contain
    // the general.
    showButtons(nullptr);
    if (!general.row) return;
    m_column = nullptr;
    show(general);
    if (seaLevel != -1) addSeaLevel(to_str(seaLevel) + game_str("user.lv2"));
}
void GeneralView::showGeneral(int id, int level, const std::string& name, float intellect, float strength, float leader,
                              int skillId, int occupationId, int seaLevel, int maxSoldiers) {
    GeneralDetails general{uint32_t(id)};
    describe(general, level, name, skillId, occupationId);
    general.leader = int(leader);
    general.strength = int(strength);
    general.intellect = int(intellect);
    // A maximum given by the link takes precedence over the one that `describe` calculated.
    if (maxSoldiers != 0) general.maxSoldiers = maxSoldiers;
    showRecord(general, seaLevel);
}
void GeneralView::showGeneral(int id, int reincarnations, int level, const std::string& name, int skillId,
                              int occupationId, int seaLevel) {
    GeneralDetails general{uint32_t(id)};
    // `describe` expects -1 for the value of the table, whereas 0 has this meaning here.
    describe(general, level, name, skillId ? skillId : -1, occupationId ? occupationId : -1);
    // Overwrites the attributes completely, including those that the constructor may have taken
    // from the player's own record.
    general.grow(reincarnations, false);
    showRecord(general, seaLevel);
}
void GeneralView::showGeneral150(int id, int reincarnations, int level, const std::vector<int>& bonuses,
                                 const std::string& name, int skillId, int occupationId, int seaLevel) {
    GeneralDetails general{uint32_t(id)};
    describe(general, level, name, skillId ? skillId : -1, occupationId ? occupationId : -1);
    general.grow(reincarnations, false);
    // A short list counts as filled up with zeros: {5, 3} adds 5 to leadership, 3 to strength and
    // nothing to intellect.
    const auto bonus = [&](size_t place) { return place < bonuses.size() ? bonuses[place] : 0; };
    general.leader += bonus(0);
    general.strength += bonus(1);
    general.intellect += bonus(2);
    // Unlike the first three entries, the fourth is not added but replaces the calculated maximum.
    general.maxSoldiers = bonus(3);
    showRecord(general, seaLevel);
}

// What the buttons do, and closing the dialog

void GeneralView::showCallback(CCObject*) {
    if (!G::g_reinforcedMenu) return;
    if (m_showArea->isVisible())
        m_showArea->setVisible(false);
    else
        m_showArea->showItem(m_generalId);
}
void GeneralView::epiphqnyCallback(CCObject*) {
    constexpr int openLevel = 21;  // needed level of the main building
    if (!G::g_reinforcedMenu) return;
    if (G::mainLevel() < openLevel) return tell(game_str("dialog.epiphqny.text10"), OneLine, 60);
    if (m_generalId == 0) return;
    // The quality comes from the table, not from the server's record. It is stored in the global
    // variable before the dialog is created. A quality of 3 leads to the third dialog, all others
    // to the second.
    const int quality = G::curEpiphqnyQualityType = CCDataTools::getGeneralInfo(int(m_generalId)).number("qualityType");
    if (quality == 3)
        addToScene(make<CCThirdEpiphqnyDialog>(m_generalId, isListed(), m_column, quality), 100);
    else
        addToScene(make<CCSecondEpiphqnyDialog>(m_generalId, isListed(), m_column, quality), 100);
}
void GeneralView::decompositionCallback(CCObject*) {
    // `showDecomposeButton` shows the button only if `m_owner` is set, so the dialog gets a valid
    // owner when the player taps the button.
    addToScene(make<CCDecomposeGeneralDialog>(m_generalId, m_owner, true, 0), 60);
}
void GeneralView::closeDialog() {
    if (m_owner) m_owner->menuCloseCallback();
}
