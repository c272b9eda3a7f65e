// The part of CCMainCtiyDialog that runs the functions of a building.
#include <algorithm>

#include "app/DebugLog.h"
#include "engine/CCLabelBMFont.h"
#include "features/city/CCMainCtiyDialog.h"
#include "features/city/Draft.h"
#include "features/city/Harvest.h"
#include "features/general_soul/CCNewGeneralSoulDialog.h"
#include "features/patrol/CCPatrolDialog.h"
#include "scenes/CCSeaTradeSence.h"
#include "state/CCDataUitls.h"
#include "state/city_life.h"
#include "state/sea_trade.h"
#include "ui/CCDialogBase1.h"
#include "ui/CDialogButtonWidget.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;

namespace {

// `getMenuItem` sets tags by position, while `menuCallback` compares the item's id. So the harvest
// must be the farm's first item with id 1, and the free draft the second item of the barracks with
// id 2.
constexpr int Harvest = 1, FreeDraft = 2;  // tags of the buttons for a harvest and for a free draft

// Dialogs that the buttons of the buildings open.
constexpr struct {
    // `function` is the id from the item's configuration, not the tag of the button.
    int building, function;
    Tab dialog;
} dialogs[] = {
    {Building::Main, 1, Tab::Levy},
    {Building::Main, 2, Tab::Office},
    {Building::Main, 3, Tab::Vassals},
    {Building::DrillGround, 1, Tab::Generals},
    {Building::DrillGround, 2, Tab::Training},
    {Building::DrillGround, 3, Tab::Recruiting},
    {Building::DrillGround, 4, Tab::Formations},
    {Building::Barracks, 1, Tab::Draft},
    {Building::Academy, 1, Tab::Technology},
    {Building::Storehouse, 1, Tab::Storage},
    {Building::Storehouse, 2, Tab::Mall},
    {Building::Storehouse, 3, Tab::Smithy},
    {Building::Storehouse, 4, Tab::Chests},
    {Building::Market, 1, Tab::Market},
    {Building::Inn, 1, Tab::Caravans},
    {Building::Inn, 2, Tab::EtchingStorage},
    {Building::Inn, 3, Tab::Etching},
    {Building::Inn, 4, Tab::EtchingUpgrade},
    {Building::Workshop, 1, Tab::Workshop},
    {Building::Workshop, 2, Tab::Smelting},
    {Building::Tower, 1, Tab::TrialsTower},
    {Building::Tower, 2, Tab::TowerSouls},
    {Building::Tower, 3, Tab::TowerGenerals},
    {Building::NavalSchool, 1, Tab::SeaTraining},
    {Building::Shipyard, 1, Tab::Shipyard},
    {Building::Shipyard, 2, Tab::Fleet},
    {Building::SeaAcademy, 1, Tab::ShipTechnology},
};
CCDialogBase1* makeDialog(int building, int function) {
    // The smeltery opens the same dialog for each of its functions, so it needs no rows in the
    // table.
    if (building == Building::Smeltery) return DialogTabRow::make(Tab::Smelting);
    for (const auto& one : dialogs)
        if (one.building == building && one.function == function) return DialogTabRow::make(one.dialog);
    // Null isn't an error here: `menuCallback` then tries the functions that open something other
    // than a tab of the table.
    return nullptr;
}

int64_t secondsToHarvest() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::Harvest].left(); }

}  // namespace

void CCMainCtiyDialog::menuCallback(CCObject* button) {
    // Tags start at 1 and children at 0.
    const CCXMLData item = m_info.childAt("Item", static_cast<CCNode*>(button)->getTag() - 1);
    const int function = item.number("id");
    // These first three cases act inside the popup and return, so it stays open. The dialogs
    // further down replace it.
    if (m_building == Building::Farm && function == 1) return harvest();
    if (m_building == Building::TradingHouse && function == 1) return enterPort();
    if (m_building == Building::Barracks && function == 2)
        return Draft::draftFree(this, m_noticeLayer, {400, 240}, [this] {
            m_draftSound.play();
            updateTimer();
        });

    std::vector<Tab> row;
    // The configuration lists the tabs that appear beside the opened dialog. The next two lines
    // adapt the list to the player: the drill ground gets one more tab from main level 100, and
    // the storehouse loses the mall in the special version.
    for (const int tab : CCDataTools::splitNumbers(item.text("menusId"), ',')) row.push_back(Tab(tab));
    if (m_building == Building::DrillGround && G::mainLevel() >= 100) row.push_back(Tab::GeneralRewards);
    if (m_building == Building::Storehouse && G::s_isSpecialVersion) std::erase(row, Tab::Mall);
    const auto open = [&](CCDialogBase1* dialog) {
        // Gives the dialog its tabs, with the configured default selected, before it enters the
        // scene.
        dialog->setDialogTopTag(row, Tab(item.number("default")));
        addToScene(dialog);
    };
    // Tries the table first, then the two special cases. A function that matches nothing reaches
    // the `return`, and the popup stays open.
    if (CCDialogBase1* dialog = makeDialog(m_building, function))
        open(dialog);
    else if (m_building == Building::Tower && function == 4)
        CCNewGeneralSoulDialog::addDialogToScene();
    else if (m_building >= Building::EastGate && m_building <= Building::NorthGate && function == 1)
        open(make<CCPatrolDialog>());
    else
        return;
    // Keep this last: removing the popup can destroy it, and the code above still uses its
    // members.
    removeFromParent();
}

void CCMainCtiyDialog::updateTimer(float) {
    // A harvest needs two things: one that is left to use, and a wait that has ended. The label
    // shows just the wait, so the button can be disabled with no countdown beside it.
    if (m_building == Building::Farm)
        showTimer(Harvest, G::charInfo.harvestCount > 0 && secondsToHarvest() == 0, m_harvestTimerLabel,
                  secondsToHarvest());
    if (m_building == Building::Barracks)
        showTimer(FreeDraft, Draft::isFreeReady(), m_draftTimerLabel, Draft::secondsLeft());
}
void CCMainCtiyDialog::showTimer(int tag, bool isReady, CCLabelBMFont* label, int64_t seconds) {
    // The button is missing if `buildButtons` skipped the item because of its level or campaign.
    // The countdown is shown even then.
    if (auto* button = static_cast<CCMenuItem*>(m_buttonMenu->getChildByTag(tag))) button->setEnabled(isReady);
    label->setString(seconds > 0 ? CCDataUitls::getTimeMiniteStr(int32_t(seconds)) : "");
}

void CCMainCtiyDialog::harvest() {
    // Tests the wait again, because the button's state is refreshed once a second and can lag
    // behind the time.
    if (secondsToHarvest() > 0) return refuse("maincity.dialog.error7");
    request(Packet_C2S_FramHarvest(), {S_2_C_FRAM_HARVEST}, &CCMainCtiyDialog::harvested, Quietly);
}
void CCMainCtiyDialog::harvested() {
    showHarvest(this, m_harvestSound, m_noticeLayer);
    // Refreshes the button and countdown at once, not up to a second later at the next tick.
    updateTimer();
}

void CCMainCtiyDialog::enterPort() {
    // Reset before the request, so that a port id from an earlier visit isn't in use when the
    // reply is handled.
    G::portId = 0;
    request(Packet_C2S_SeaTradeEnterPort(), {S_2_C_SEA_TRADE_ENTER_PORT}, &CCMainCtiyDialog::checkPort);
}
void CCMainCtiyDialog::checkPort() {
    // Changes the scene only after the pictures are there; if they can't be had, the player stays
    // here. The lambda doesn't capture `this`, so it may run after the popup has closed.
    CCResourceDownload::need({"UI/a/a{448-451}.png", "Image/Anim/haiganghy.plist"}, [](bool areThere) {
        if (!areThere) return;
        debugLog("CCMainCtiyDialog::enterPort : %d", G::getTradeRet);
        // Clear the three flags before the request goes out. A flag left from an earlier visit
        // would look as if the ships had already been loaded, and clearing later could erase a new
        // answer.
        for (const uint32_t ships :
             {S_2_C_SEA_TRADE_LOAD_SHIPS_BEGIN, S_2_C_SEA_TRADE_LOAD_SHIPS, S_2_C_SEA_TRADE_LOAD_SHIPS_END})
            G::s2c_msg[ships] = false;
        send(Packet_C2S_SeaTradeLoadSelfInfo());
        // Enters the scene without waiting for the answer to the request above, so the scene can
        // start before the data has arrived.
        CCSeaTradeSence::enter();
    });
}
