#include "features/war_fight/WarFightUILayer.h"

#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightPlayerInfo.h"
#include "features/war_fight/WarFightPlotInfoUI.h"
#include "features/war_fight/WarFightRankPanel.h"
#include "features/war_fight/WarFightReward.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "state/war_fight.h"
#include "ui/BackKey.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/FetchedPictures.h"
#include "ui/flashRed.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"

using namespace Protocol;
using namespace WarFight;

namespace {

enum OverlayButton {
    TasksTab = 1,
    GeneralsTab,
    ItemsTab,
    TechTab,
    LegionTab,
    ArmiesTab,
    PlotsTab,
    ExitWar,
    PlayerStatus,
    PlotPanel,
    SaveCells
};

// True if the player has a lord, and the data about the lords' power has arrived.
bool isPowerKnown() { return ownLord() && !G::s_worldCityUpdateMasterPower.lords.empty(); }
void showMapToasts(bool areShown) {
    const WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer();
    if (CCNode* toasts = map ? map->scene()->getChildByTag(CCNoticeLayer::SharedTag) : nullptr)
        toasts->setVisible(areShown);
}

}  // namespace

WarFightUILayer::WarFightUILayer(bool isWarMap) : m_isWarMap(isWarMap) {
    scaleToScreen(this);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addChatButton(*this, menu);
    addTextBtn(menu,
               {ExitWar, "c48", isWarMap ? "worldfight.label.text1" : "worldfight.label.text30", {730, 40}, White});
    addStanding(menu);
    addTextBtn(menu, {PlotPanel, "f186_02", "", {14, 400}})->setAnchorPoint(TopLeft);
    if (isWarMap) {
        add(this, make<WarFightRankPanel>(), {}, 1);
        takeMark(S_2_C_WORLD_CITY_OVER);  // ignore the end of an earlier war
        takeMark(S_2_C_WORLD_CITY_LEAVE_MSG_INFO);
        updateLeaveMsgInfo();
    }
    addBottomBar(menu);
    add(this, make<BackKey>([] { askToQuit("notice.end.game", 19891005, 1011); }));
    schedule(&WarFightUILayer::listener, 0.5f);

    if (isWarMap || !CCNewBieGuide::takeFirstVisit("76", 0)) return;
    auto* guide = make<CCNewBieGuide>(false);
    for (int step : {0, 2, 3}) guide->loadStep("76", 0, step);
    add(this, guide, {}, 50)->beginShow();
}
void WarFightUILayer::loadNewBieGuide() {
    auto* guide = make<CCNewBieGuide>(false);
    guide->loadStep("77", 0, 1);
    guide->showCircle({40, 448}, 0.7f, true);
    guide->showJT({40, 415}, 180);
    add(this, guide, {}, 50)->beginShow();
}
void WarFightUILayer::onEnter() {
    CCLayer::onEnter();
    showMapToasts(true);
}
void WarFightUILayer::onExit() {
    showMapToasts(false);
    CCLayer::onExit();
}

void WarFightUILayer::addStanding(CCMenu* menu) {
    CCMenuItem* spot = addTextBtn(menu, {PlayerStatus, {"f92.png", "f92.png"}, "", {0, 480}});
    spot->setOpacity(0);
    spot->setScale(0.28f, 0.54f);
    spot->setAnchorPoint(TopLeft);
    const auto seasonFrame = [] {
        constexpr const char* seasons[] = {"f85_1.png", "f86_1.png", "f87_1.png", "f88_1.png"};
        return seasons[G::gameTime.season < 4 ? G::gameTime.season : 1];
    };
    CCSprite* season = addSpriteFrame(this, seasonFrame(), {9, 478}, TopLeft);
    eachChange(season, seasonFrame, [=] { season->setDisplayFrame(SpriteFrameCache::shared().find(seasonFrame())); });
    keepText(addDigits(season, "", "fonts/futura-48.fnt", middle(season)),
             [] { return to_str(int32_t(G::gameTime.year)); });

    m_coin = addSpriteFrame(this, "f69.png", {77, 457}, TopLeft);
    m_goldLabel = addDigits(this, "", YellowFont, {}, 0.3f, TopLeft);
    m_goldLabel->setColor(Yellow);
    m_armyIcon = addSpriteFrame(this, "f96_1.png", {}, TopLeft);
    m_armyLabel = addDigits(this, "", MoneyFont, {}, 0.3f, TopLeft);
    showStanding();
    when(isPowerKnown, &WarFightUILayer::addPowerMarker, Quietly);
}
void WarFightUILayer::addPowerMarker() {
    const double yield = Power().yield;
    if (yield == 1) return;
    m_coin->setPosition(117, 457);
    showStanding();
    const bool falls = yield < 1;
    CCSprite* marker =
        addSized(this, falls ? "UI/QT069_0005.png" : "UI/QT070_0005.png", {32, 46}, {92, falls ? 455.f : 440.f});
    marker->setTag(1004);
    const float step = falls ? -15 : 15;
    marker->runAction(Do::forever(Do::sequence({Do::moveBy(0.5f, {0, step}), Do::moveBy(0.5f, {0, -step})})));
    auto* spot = make<CCMenuItem>(Callback<CCObject*>(this, &WarFightUILayer::showPowerMessage));
    spot->setContentSize({60, 60});
    add(add(this, make<MyMenuNotPass>(), {}, 1), spot, {92, 447});
}
void WarFightUILayer::addBottomBar(CCMenu* menu) {
    const auto addButton = [&](int tag, const Frames& frames, const char* caption, CCPoint at, int z) {
        CCMenuItem* button = addTextBtn(menu, {tag, frames, "", at});
        addSpriteFrame(button, caption, {middle(button).x, 20});
        menu->reorderChild(button, z);
    };
    const std::pair<Frames, const char*> buttons[] = {{{"f60.png", "f60_2.png"}, "f76.png"},
                                                      {{"f59.png", "f59_2.png"}, "f77.png"},
                                                      {{"f58.png", "f58_2.png"}, "f78.png"},
                                                      {{"f57.png", "f57_2.png"}, "f79.png"},
                                                      {{"f56.png", "f56_2.png"}, "f80.png"},
                                                      {"f187", "f188.png"},
                                                      {"f189", "f190.png"}};
    int tag = TasksTab;
    for (const auto& [frames, caption] : buttons) {
        addButton(tag, frames, caption, {700 - 70 * float(tag), 35}, tag - 1);
        ++tag;
    }
    m_battleHint = addLoop(this, "yj_", 13, 0.9f, {285, 40});
    m_battleHint->setScale(0.7f);
    m_battleHint->setColor(Red);
    m_battleHint->setVisible(false);
    addButton(SaveCells, "c290", "d904.png", {130, 50}, 6);
}

void WarFightUILayer::OnClick(int tag) {
    switch (tag) {
        case TasksTab: return CCDialogBase1::openTab(Tab::MainTasks);
        case GeneralsTab: return CCDialogBase1::openTab(Tab::Generals);
        case ItemsTab: return CCDialogBase1::openTab(Tab::Smithy);
        case TechTab: return CCDialogBase1::openTab(Tab::Technology);
        case LegionTab: return CCDialogBase1::openTab(Tab::Legions);
        case ArmiesTab: return CCDialogBase1::openTab(Tab::WarArmies);
        case PlotsTab: return CCDialogBase1::openTab(Tab::WarPlots, CCDialogBase1::rowWithout(Tab::WarDisasters));
        case ExitWar: return m_isWarMap ? backToMainCity() : CCDirector::shared().popScene();
        case PlayerStatus: addToScene(make<WarFightPlayerInfo>()); return;
        case PlotPanel: addToScene(make<WarFightPlotInfoUI>()); return;
        case SaveCells: return ask(game_str("worldfight.label.text402"), {this, &WarFightUILayer::save}, 60);
    }
}
void WarFightUILayer::save() {
    request(
        Packet_C2S_WorldCityBattleCellSave{}, {S_2_C_WORLD_CITY_BATTLE_CELL_SAVE},
        [] { toast(game_str("worldfight.label.text403")); }, Quietly);
}

void WarFightUILayer::listener(float) {
    showStanding();
    WarFightMapLayer::welcomeArmies();
    // On a resource map, leave the mark set. The war map handles the message when it is visible again.
    if (m_isWarMap && takeMark(S_2_C_WORLD_CITY_LEAVE_MSG_INFO)) updateLeaveMsgInfo();
    if (isPowerKnown() && std::exchange(G::s_worldCityIsShowMsg, false)) showPowerMessage();
    if (G::s2c_msg[S_2_C_WORLD_CITY_MASTER_LOST]) {
        lordHasFallen();
        if (G::s2c_msg[S_2_C_WORLD_CITY_MASTER_LOST]) return;
    }
    if (WarFightReward::s_isClosed) return leaveEndedWar();
    if (takeMark(S_2_C_WORLD_CITY_OVER) && ownLord()) addToScene(make<WarFightReward>());
    m_battleHint->setVisible(G::s_isHasBattle);
}
// A resource map lies on top of the war map. So close it first. The war map closes when it is visible again.
void WarFightUILayer::leaveEndedWar() {
    if (!m_isWarMap) return CCDirector::shared().popScene();
    WarFightReward::s_isClosed = false;
    backToMainCity();
}
void WarFightUILayer::showStanding() {
    const size_t armies = G::s_worldCityPlayerInfo.armies.size();
    if (std::exchange(m_shownGold, gold()) != gold()) flashRed(m_goldLabel, Yellow);
    if (std::exchange(m_shownArmyCount, armies) != armies) flashRed(m_armyLabel, White);
    m_goldLabel->setString(to_str(gold()));
    m_goldLabel->setPosition(m_coin->getPosition() + CCPoint{m_coin->getContentSize().width, 0});
    m_armyLabel->setString(outOf(int64_t(armies), MostArmies));
    m_armyIcon->setPosition(m_goldLabel->getPosition() + CCPoint{m_goldLabel->boundingBox().size.width + 10, 0});
    m_armyLabel->setPosition(m_armyIcon->getPosition() + CCPoint{m_armyIcon->getContentSize().width, 0});
}
void WarFightUILayer::showPowerMessage() {
    const Power power;
    const WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer();
    if (power.yield == 1 || !map) return;
    const std::string text = game_str("worldfight.label.text240", lordName(ownLord()), power.standing(),
                                      Power::percent(power.yield), Power::percent(power.strength));
    map->scene()->addChild(make<CCComfirmDialog>()->setStr2(text), 50);
}
void WarFightUILayer::lordHasFallen() {
    const std::string farewell = game_str("worldfight.label.text340");
    const bool isOwn = G::s_worldCityMasterLost.lostLord == ownLord();
    if (isOwn) unschedule(&WarFightUILayer::listener);
    // Don't clear the mark of `S_2_C_WORLD_CITY_MASTER_LOST` here. The war map below this scene closes itself when it
    // finds the mark.
    if (isOwn && !m_isWarMap) {
        if (!std::exchange(G::s_isMasterLost, false)) return CCDirector::shared().popScene();
        return tell(farewell, Wrapped, 50, [] { CCDirector::shared().popScene(); });
    }
    takeMark(S_2_C_WORLD_CITY_MASTER_LOST);
    if (!G::s_isMasterLost) {  // another screen has already informed the player
        if (isOwn) backToMainCity();
    } else if (isOwn) {
        tell(farewell, Wrapped, 50, backToMainCity);
    } else {
        tellLordFallen();
    }
}
void WarFightUILayer::updateLeaveMsgInfo() {
    const auto& messages = ownMessages();
    const bool areMore = std::exchange(m_leaveMsgCount, messages.size()) != messages.size();
    if (std::exchange(G::s_isMyChangeLeaveMsg, false))
        toast(game_str(areMore ? "worldfight.label.text371" : "worldfight.label.text230"), Yellow);
    discard(m_leaveMsgMenu);
    m_leaveMsgMenu = add(this, make<MyMenuNotPass>());
    WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer();
    float y = 380;
    for (const WorldCityMsgInfo& message : messages) {
        if (y < 100) break;  // Further messages would cover the exit button. The player can read them at their cities.
        CCMenuItem* button = addTextBtn(m_leaveMsgMenu, {int(message.cityId), "f183", "", {760, y}},
                                        [map, id = message.cityId] { map->openCityMessage(id); });
        addLabel(button, game_str("worldfight.label.text223"), {middle(button).x, 0}, {255, 255, 99}, 18);
        y -= 80;
    }
    map->updateCityMsgInfo();
}
