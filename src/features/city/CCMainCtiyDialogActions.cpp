// What is done in a building.
#include <algorithm>

#include "app/CCDataUitls.h"
#include "app/DebugLog.h"
#include "engine/CCLabelBMFont.h"
#include "features/city/CCMainCtiyDialog.h"
#include "features/city/Draft.h"
#include "features/city/Harvest.h"
#include "features/general_soul/CCNewGeneralSoulDialog.h"
#include "features/patrol/CCPatrolDialog.h"
#include "scenes/CCSeaTradeSence.h"
#include "state/city_life.h"
#include "state/sea.h"
#include "ui/CCDialogBase1.h"
#include "ui/CDialogButtonWidget.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;

namespace {

constexpr int Harvest = 1, FreeDraft = 2;  // the tags of their buttons

// The dialogs behind the buttons, by their numbers in the rows of tabs.
constexpr struct {
    int building, function, dialog;
} dialogs[] = {
    {0, 1, 9},   {0, 2, 10},  {0, 3, 70},  {6, 1, 13},  {6, 2, 14},  {6, 3, 16},  {6, 4, 15},  {7, 1, 8},   {8, 1, 7},
    {9, 1, 1},   {9, 2, 3},   {9, 3, 5},   {9, 4, 6},   {10, 1, 11}, {11, 1, 37}, {11, 2, 38}, {11, 3, 39}, {11, 4, 68},
    {18, 1, 12}, {18, 2, 61}, {19, 1, 18}, {19, 2, 19}, {19, 3, 20}, {21, 1, 43}, {25, 1, 40}, {25, 2, 42}, {26, 1, 41},
};
int dialogOf(int building, int function) {
    constexpr int smelting = 61;
    if (building == Building::Smeltery) return smelting;
    for (const auto& one : dialogs)
        if (one.building == building && one.function == function) return one.dialog;
    return 0;
}

int64_t secondsToHarvest() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::Harvest].left(); }

}  // namespace

void CCMainCtiyDialog::menuCallback(CCObject* button) {
    const CCXMLData item = m_info.childAt("Item", static_cast<CCNode*>(button)->getTag() - 1);
    const int function = item.number("id");
    if (m_building == Building::Farm && function == 1) return harvest();
    if (m_building == Building::TradingHouse && function == 1) return enterPort();
    if (m_building == Building::Barracks && function == 2)
        return Draft::draftFree(this, m_noticeLayer, {400, 240}, [this] {
            m_draftSound.play();
            updateTimer();
        });

    auto tabs = CCDataTools::mySplit(item.text("menusId"), ',');
    if (m_building == Building::DrillGround && G::mainLevel() >= 100) tabs.push_back("53");
    if (m_building == Building::Storehouse && G::s_isSpecialVersion) std::erase(tabs, "3");
    const auto open = [&](CCDialogBase1* dialog) {
        dialog->setDialogTopTag(tabs, item.text("default"));
        addToScene(dialog);
    };
    if (const int dialog = dialogOf(m_building, function))
        open(DialogTabRow::make(dialog));
    else if (m_building == Building::Tower && function == 4)
        CCNewGeneralSoulDialog::addDialogToScene();
    else if (m_building >= Building::EastGate && m_building <= Building::NorthGate && function == 1)
        open(make<CCPatrolDialog>());
    else
        return;
    removeFromParent();
}

void CCMainCtiyDialog::updateTimer(float) {
    if (m_building == Building::Farm)
        showTimer(Harvest, G::charInfo.harvestCount > 0 && secondsToHarvest() == 0, m_harvestTimerLabel,
                  secondsToHarvest());
    if (m_building == Building::Barracks)
        showTimer(FreeDraft, Draft::isFreeReady(), m_draftTimerLabel, Draft::secondsLeft());
}
void CCMainCtiyDialog::showTimer(int tag, bool isReady, CCLabelBMFont* label, int64_t seconds) {
    if (auto* button = static_cast<CCMenuItem*>(m_buttonMenu->getChildByTag(tag))) button->setEnabled(isReady);
    label->setString(seconds > 0 ? CCDataUitls::getTimeMiniteStr(int32_t(seconds)) : "");
}

void CCMainCtiyDialog::harvest() {
    if (secondsToHarvest() > 0) return refuse("maincity.dialog.error7");
    request(Packet_C2S_FramHarvest(), {S_2_C_FRAM_HARVEST}, &CCMainCtiyDialog::harvested, Quietly);
}
void CCMainCtiyDialog::harvested() {
    showHarvest(this, m_harvestSound, m_noticeLayer);
    updateTimer();
}

void CCMainCtiyDialog::enterPort() {
    G::portId = 0;
    request(Packet_C2S_SeaTradeEnterPort(), {S_2_C_SEA_TRADE_ENTER_PORT}, &CCMainCtiyDialog::checkPort);
}
void CCMainCtiyDialog::checkPort() {
    CCResourceDownload::need({"UI/a/a{448-451}.png", "Image/Anim/haiganghy.plist"}, [](bool areThere) {
        if (!areThere) return;
        debugLog("CCMainCtiyDialog::enterPort : %d", G::getTradeRet);
        for (const uint32_t ships :
             {S_2_C_SEA_TRADE_LOAD_SHIPS_BEGIN, S_2_C_SEA_TRADE_LOAD_SHIPS, S_2_C_SEA_TRADE_LOAD_SHIPS_END})
            G::s2c_msg[ships] = false;
        send(Packet_C2S_SeaTradeLoadSelfInfo());
        CCSeaTradeSence::enter();
    });
}
