/*
 * Forms the base of the dialogs that have a row of tabs at the top. Each `DialogTabRow` registers
 * a function that builds the dialog of one tab, and `make` looks it up. `openTab` and a press on a
 * tab both build the dialog, give it its row and add it to the scene. Closing runs the calls
 * registered through `DialogClosed`. While recording is on, new dialogs are also noted, so that
 * they can be removed together.
 */
#include "ui/CCDialogBase1.h"

#include <algorithm>

#include "engine/CCDirector.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/campaign.h"
#include "state/events.h"

// Each object puts itself at the head of a linked list, so it must live as long as `make` may be
// called. If two have the same tab, the one registered last is found.
DialogTabRow::DialogTabRow(Tab tab, CCDialogBase1* (*build)()) : m_tab(tab), m_build(build), m_next(s_all) {
    s_all = this;
}
CCDialogBase1* DialogTabRow::make(Tab tab) {
    for (const DialogTabRow* row = s_all; row; row = row->m_next)
        if (row->m_tab == tab) return row->m_build();
    return nullptr;
}

static std::vector<void (*)()>& closings() {
    // Created at the first call, so `DialogClosed` objects in other source files can register
    // before `main`, in whatever order they are initialised.
    static std::vector<void (*)()> calls;
    return calls;
}
DialogClosed::DialogClosed(void (*call)()) { closings().push_back(call); }

CCDialogBase1::CCDialogBase1(bool asksForGenerals) : m_closeMenu(make<MyMenuNotPass>()) {
    addSprite(this, "UI/a/a107.png", {400, 240});
    add(this, m_closeMenu, {}, 10000);
    auto* close = addTextBtn(m_closeMenu, {0, "c52", "", {769, 449}}, {this, &CCDialogBase1::menuCloseCallback});
    m_closeMenu->reorderChild(close, 10000);
    if (asksForGenerals && (G::s_demoteState || G::s_demoteStateExt)) {
        G::s2c_msg[S_2_C_REBUILD_GENERAL_INFO] = false;
        Protocol::send(Protocol::Packet_C2S_RebuildGeneralInfo());
    }
    if (s_bNeedRecordDlg) s_recorded.push_back(this);
}
// `s_recorded` holds plain pointers, so a dialog that goes away must take itself out.
CCDialogBase1::~CCDialogBase1() { std::erase(s_recorded, this); }

// The registered calls run while the dialog is still in the scene. A change of tab doesn't come
// through here, so it doesn't run them.
void CCDialogBase1::menuCloseCallback(CCObject*) {
    for (auto* call : closings()) call();
    removeFromParent();
}

void CCDialogBase1::setDialogTopTag(const std::vector<Tab>& row, Tab current) {
    setTag(getUserDefTag());
    m_row = row;
    const CCXMLData table = CCDataTools::getXMLRootData(XML_NAME::MainCityDialogConfig);
    int shown = 0;
    for (const Tab one : row) {
        const CCXMLData item = table.child("MenuItem", "id", to_str(int(one)));
        const int campaign = item.number("passcam");
        // Skipped tabs don't raise `shown`, so the row has no gaps. A `passcam` of 0 means that no
        // campaign is needed.
        if (!item || item.number("lvlLimit") > G::mainLevel()) continue;
        if (campaign && !G::isPassInstance(campaign)) continue;
        // The step is multiplied by the number of tabs before this one. The third tab is at 67 + 2
        // × 102 = 271, or at 67 + 2 × 110 = 287 if it needs a campaign.
        const float step = campaign ? 110 : 102;
        const std::string color = item.text("color");
        auto* tab = addTextBtn(m_closeMenu,
                               {.tag = int(one),
                                .frames = {"c200_1.png", "c201_1.png", "c201_1.png"},
                                .key = "",
                                .at = {67 + step * float(shown), 455},
                                .color = color.empty() ? White : CCDataTools::getColorCCC3(color)},
                               {this, &CCDialogBase1::menuItemCallback});
        getTextBtnLabel(tab)->setString(item.text("label"));
        tab->setEnabled(one != current);
        m_closeMenu->reorderChild(tab, shown++);
    }
}

// Opens `next` at the z-order of `old`, or at 50 if that is higher.
static void replaceBy(CCDialogBase1* next, CCDialogBase1* old) {
    // Read the z-order first, because removing the old dialog may destroy it.
    const int z = std::max(50, old->getZOrder());
    old->removeFromParent();
    addToScene(next, z);
}

void CCDialogBase1::menuItemCallback(CCObject* sender) {
    const auto tab = Tab(static_cast<CCNode*>(sender)->getTag());
    CCDialogBase1* next = DialogTabRow::make(tab);
    // A tab without a registered dialog leaves the current one open.
    if (!next) return;
    next->setDialogTopTag(m_row, tab);
    replaceBy(next, this);
}

// Each row lists tabs that belong together. If several rows contain a tab, `rowOf` uses the first of these rows.
static const std::vector<Tab> usualRows[] = {
    {Tab::Generals, Tab::Training, Tab::Equipment, Tab::Formations, Tab::Recruiting, Tab::Medals, Tab::GeneralRewards},
    CCDialogBase1::rowWithMall,
    {Tab::Technology, Tab::Draft},
    {Tab::Levy, Tab::Office, Tab::Market, Tab::Workshop, Tab::Smelting},
    {Tab::Levy, Tab::Office, Tab::Vassals, Tab::Market, Tab::Workshop, Tab::Smelting},
    {Tab::Legions, Tab::OwnLegion, Tab::LegionTechnology, Tab::LegionApplicants, Tab::LegionWar},
    {Tab::MainTasks, Tab::DailyTasks},
    {Tab::Achievements, Tab::HardAchievements, Tab::Vitality, Tab::Ranks, Tab::Events},
    {Tab::Mail, Tab::MailOfGame, Tab::MailOfPlayers, Tab::BattleReports},
    {Tab::TrialsTower, Tab::TowerSouls, Tab::TowerGenerals},
    {Tab::Caravans, Tab::EtchingStorage, Tab::Etching},
    {Tab::Shipyard, Tab::ShipTechnology, Tab::Fleet, Tab::SeaTraining},
    {Tab::ExchangeEquipment, Tab::ExchangeResources, Tab::ExchangeEtchings, Tab::ExchangeFamousItems},
    {Tab::CityBattleLeft, Tab::CityBattleRight},
    {Tab::BeautyTalents, Tab::Beauties},
    {Tab::Friends, Tab::BeautyTalents, Tab::Beauties},
    {Tab::WarBases, Tab::WarBattlefields, Tab::WarArmies, Tab::WarReserves, Tab::WarPlots, Tab::WarDisasters},
    {Tab::LordAttack, Tab::LordDefence, Tab::LordEconomy, Tab::LordUniversal, Tab::LordStrategy},
};
static bool isHidden(Tab tab) {
    switch (tab) {
        case Tab::GeneralRewards: return G::mainLevel() < 100;
        case Tab::Mall: return G::s_isSpecialVersion;
        case Tab::OwnLegion:
        case Tab::LegionTechnology:
        case Tab::LegionApplicants:
        // As a signed number, an id like 4294967295 is -1 and counts as no legion.
        case Tab::LegionWar: return int32_t(G::charInfo.legionId) <= 0;
        default: return false;
    }
}
// `Levy` gives the row without `Vassals`, because that row comes first, while `Vassals` gives the
// longer one. Works on a copy, since hidden tabs are erased. The result can lack `tab` itself, for
// example `OwnLegion` for a player without a legion. A tab that is in no row stands alone.
std::vector<Tab> CCDialogBase1::rowOf(Tab tab) {
    for (std::vector<Tab> row : usualRows)
        if (std::ranges::count(row, tab)) {
            std::erase_if(row, isHidden);
            return row;
        }
    return {tab};
}
std::vector<Tab> CCDialogBase1::rowWithout(Tab tab) {
    std::vector<Tab> row = rowOf(tab);
    std::erase(row, tab);
    return row;
}
void CCDialogBase1::openTab(Tab tab, const std::vector<Tab>& row, int z) {
    CCDialogBase1* dialog = DialogTabRow::make(tab);
    if (!dialog) return;
    dialog->setDialogTopTag(row, tab);
    addToScene(dialog, z);
}
// Opens the generals whichever dialog was open, and runs the calls for closing first.
void CCDialogBase1::reloadView() {
    menuCloseCallback();
    openTab(Tab::Generals);
}

void CCDialogBase1::beginRecordDlg() {
    s_recorded.clear();
    s_bNeedRecordDlg = true;
}
// Keeps the list, so that `destroyRecordDlgs` can still remove the dialogs noted so far.
void CCDialogBase1::endRecordDlg() { s_bNeedRecordDlg = false; }
void CCDialogBase1::destroyRecordDlgs() {
    // Empties `s_recorded` before the loop. Removing a dialog can run its destructor, which erases
    // from that list and would otherwise disturb the loop.
    for (CCDialogBase1* dialog : std::exchange(s_recorded, {})) dialog->removeFromParent();
}
