/*
 * Builds the overlay, keeps it up to date and reacts to news from the server. The constructor
 * creates the parts, starts the listeners, schedules `refresh` for every half second and requests
 * data through `load`. `refresh` passes the call on to the card, the bars and the icons, and then
 * looks for messages that no other screen has handled. Work that needs the finished scene, such as
 * the entry tasks, the target tasks and the guides, waits until the transition is over.
 */
#include "hud/CCGamePublicWidget.h"

#include <utility>

#include "app/DebugLog.h"
#include "engine/CCAction.h"
#include "features/city_battle/CityBattleResultDialog.h"
#include "features/daily_missions/CCDailyMissionIcon.h"
#include "features/economy/CCResStorageDialog.h"
#include "features/newbie_guides/NewBieGuideDialog.h"
#include "features/newbie_guides/NewBieGuideLayer.h"
#include "features/newbie_guides/SpeakerPanel.h"
#include "features/target_tasks/TargetTaskControl.h"
#include "features/target_tasks/TargetTaskDialog.h"
#include "hud/EventIcons.h"
#include "hud/MenuBar.h"
#include "hud/PlayerCard.h"
#include "hud/TopBar.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/family.h"
#include "net/messages/formations.h"
#include "net/messages/general_growth.h"
#include "net/messages/generals.h"
#include "net/messages/production.h"
#include "state/activities.h"
#include "state/CCDataUitls.h"
#include "state/city_battle.h"
#include "state/cross_server.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/login.h"
#include "state/overlay.h"
#include "state/team_battle.h"
#include "ui/CCNoticeLayer.h"
#include "ui/Overlay.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;

// Runs on `load` and again for each new state message. Nothing is requested unless that state says
// that the war is open.
static void loadPlunderWar() {
    if (G::s_crossServerPlunderWarState.isOpen != 1) return;
    send(Packet_C2S_CrossServerPlunderWarLoadStatus());
    send(Packet_C2S_CrossServerPlunderWarGetServerTimer());
}
void CCGamePublicWidget::load() {
    loadPlunderWar();
    if (G::s_isClassicVersion) send(Packet_C2S_CityDefenseBattleLoadWeekCreditRank());
    const int level = G::mainLevel();
    // The limits build on each other: level 20 sends the first request, level 85 the first two,
    // and level 120 all three.
    if (level > 19) send(Packet_C2S_TechnologyLoad());
    if (level > 79) send(Packet_C2S_LoadMedalInfo());
    if (level > 119) send(Packet_C2S_BosomFriendSysInfo());
    // These two are skipped once their data is loaded. The requests below are repeated on each
    // call.
    if (!G::isloadGenerals) send(Packet_C2S_AllGeneralInfo());
    if (!G::isloadFormationInfo) send(Packet_C2S_AllFormationInfo());
    send(Packet_C2S_MasterLoadAllInfo());
    send(Packet_C2S_MasterLoadExp());
    send(Packet_C2S_LoadSmeltInfo());
    // Emptied before asking, so that the reward from an earlier answer isn't mistaken for the new
    // one.
    G::s_crossServerCorpsBattleReward = {};
    send(Packet_C2S_CrossServerCorpsBattleReward{Packet_C2S_CrossServerCorpsBattleReward::Ask});
    send(Packet_C2S_EnterInstance{0, G::charInfo.campaignId});
}

CCGamePublicWidget::CCGamePublicWidget(bool isMainCity) {
    SpriteFrameCache::shared().addSheet("UI/MainUI.plist");
    m_topMenu = make<MyMenuNotPass>();
    // The parts receive this overlay while it is still being built. In their constructors they may
    // use only members that are already set: `m_menuBar`, for example, is still null while
    // `EventIcons` is created.
    m_card = add(this, make<PlayerCard>(*this));
    m_topBar = add(this, make<TopBar>(*this, isMainCity));
    m_noticeLayer = add(this, make<CCNoticeLayer>());
    addChild(m_topMenu, 3, 21);
    m_iconMenu = make<EventIcons>(*this);
    addChild(m_iconMenu, 4, 24);
    m_menuBar = add(this, make<MenuBar>(*this), {}, 4);

    m_targetItem = addButton(m_topMenu, {0, "f150", "", {15, 277}}, Openers::targetCallBack);
    // This is only the button's first state. The node that `loadTargetLayer` creates takes over
    // later.
    show(m_targetItem, isMainCity && !G::targetTask.tasks.empty() && G::mainLevel() <= 100);

    auto* popups = add(this, make<MyMenuNotPass>(), {}, 4);
    m_masterInfoButton = addButton(popups, {0, "c317", "", {400, 170}}, Openers::showMasterInfo);
    m_redEnvelopeNoticeButton = addButton(popups, {0, "c329", "", {400, 240}}, Openers::menuHaveRedEnvelope);
    for (CCMenuItemSprite* button : {m_masterInfoButton, m_redEnvelopeNoticeButton}) {
        // `addButton` anchors a button at its upper left corner. Here the positions are those of
        // the centres, so the anchor must change.
        button->setAnchorPoint(Middle);
        show(button, false);
    }
    scaleToScreen(this);

    Openers::startListeners(*this);
    schedule(&CCGamePublicWidget::refresh, 0.5f);
    // Fills the parts at once instead of half a second later.
    refresh();
    load();
    // The plunder war between servers may begin while the player is on this map.
    await({S_2_C_CROSS_SERVER_PLUNDER_WAR_STATE}, loadPlunderWar, EachTime);
}
CCGamePublicWidget* CCGamePublicWidget::ofRunningScene() { return findOverlay<CCGamePublicWidget>(Tag); }

// Opens the hub of the daily activities when the player leaves the lobby of the city battle. An invitation may have
// brought him there, so the hub's pictures may still be missing.
void CCGamePublicWidget::enterDailyMission() {
    // The cast requires that the overlay is a direct child of its scene.
    auto* scene = static_cast<CCScene*>(getParent());
    // The download may end after the player has left and the scene is gone. The weak pointer is
    // then null and nothing opens, just as when the pictures aren't there.
    const auto open = [scene = Weak<CCScene>(scene)](bool areThere) {
        if (scene && areThere) make<CCDailyMissionIcon>()->openOn(scene.get());
    };
    CCResourceDownload::need({CCDailyMissionIcon::Pictures}, open, scene);
}

CCMenuItemSprite* CCGamePublicWidget::addButton(CCMenu* menu, const Button& button, Openers::Opener* pressed) {
    CCMenuItemSprite* item = addTextBtn(menu, button, [this, pressed] { pressed(*this); });
    item->setAnchorPoint(TopLeft);
    return item;
}

void CCGamePublicWidget::updateMenuBar1() { m_menuBar->layOut(); }
void CCGamePublicWidget::openMenu() { m_menuBar->open(); }
void CCGamePublicWidget::closeMenu() { m_menuBar->close(); }

void CCGamePublicWidget::refresh(float) {
    m_card->refresh();
    m_topBar->refresh();
    m_menuBar->refresh();
    m_iconMenu->refresh();
    int round = -1;
    show(m_redEnvelopeNoticeButton, G::s_activityRedEnvelopeInfo.endTime > CCDataUitls::serverTime() &&
                                        CCDataTools::getRedEnvelopeState(round) == CCDataTools::RedEnvelopeState::Open);
    if (G::s_isDiscountActivity) {
        if (!G::s_isGetDiscountInfo) Openers::sendGetDiscountActivityInfoPackage(*this);
        if (G::s_activityDiscount.endTime <= CCDataUitls::serverTime()) G::s_isDiscountActivity = false;
    }

    if (isRunning()) showNews();  // skipped when the constructor calls this function
}

// Clears the message's mark and returns true if the mark was already set at the last refresh. In between, other screens
// had time to handle the message.
static bool takeLeftMark(uint32_t id, std::vector<uint32_t>& seen) {
    // A mark takes two refreshes. The first one finds it set, remembers the id and returns false.
    // The second one forgets the id and clears the mark. If another screen has cleared the mark in
    // between, the result is false again and no news is shown.
    const bool isSeen = std::erase(seen, id);
    if (isSeen) return std::exchange(G::s2c_msg[id], false);
    if (G::s2c_msg[id]) seen.push_back(id);
    return false;
}
void CCGamePublicWidget::showNews() {
    const auto tellOfReward = [this] { m_noticeLayer->showMsg("dialog.reward.text2", "0x00ff00", {400, 240}); };
    const bool isOfRecharge = G::s_onlineRewardOK.kind == Packet_S2C_OnlineRewardOK::SuperFirstPay;
    // For a `SuperFirstPay` reward the condition ends before `takeLeftMark`, so the mark stays set
    // for other code.
    if (!isOfRecharge && takeLeftMark(S_2_C_ONLINE_REWARD_OK, m_news)) tellOfReward();
    if (takeLeftMark(S_2_C_FESTIVAL_ACTIVITY_DRAW_REWARD, m_news)) tellOfReward();
    // While a guide is open, the marks below aren't touched. The result and the question then
    // follow after the guide, unless something else clears the marks first.
    if (NewBieGuideLayer::isAnyOpen()) return;
    if (takeLeftMark(S_2_C_CITY_DEFENSE_BATTLE_FINAL_RESULT, m_news)) {
        G::s_isStartCityBattleHangUp = false;
        addToScene(make<CityBattleResultDialog>(false));
    }
    if (takeLeftMark(S_2_C_WORLD_CITY_START, m_news)) pose(WorldFight);
}

void CCGamePublicWidget::onEnter() {
    CCLayer::onEnter();
    CCDirector::shared().addKeyHandler(this);
    // Reading the flag also clears it, so the dialog pops up once per request. The action delays
    // it until this function has returned.
    if (std::exchange(CCResStorageDialog::shouldAutoPopUp, false))
        runAction(Do::sequence({Do::wait(0), Do::call([this] { Openers::popResStorageDialog(*this); })}));
}
// This can happen more than once for the same overlay, so both scheduled functions first check
// whether their node is already there.
void CCGamePublicWidget::onEnterTransitionDidFinish() {
    CCLayer::onEnterTransitionDidFinish();
    Openers::startEntryTasks(*this);
    scheduleOnce(&CCGamePublicWidget::loadTargetLayer);
    scheduleOnce(&CCGamePublicWidget::loadGuideLayer);
}
void CCGamePublicWidget::onExit() {
    // Undoes the registration in `onEnter`. Without this the director would still pass keys to an
    // overlay that has left the stage.
    CCDirector::shared().removeKeyHandler(this);
    CCLayer::onExit();
}

void CCGamePublicWidget::loadTargetLayer(float) {
    if (m_targetControl || CCDirector::shared().getRunningScene()->getChildByTag(TargetTaskDialog::Tag)) return;
    debugLog("enter target control");
    // The scene owns the control, and the member is only a weak pointer. It becomes null when the
    // control is destroyed, and then the next call can create a new one.
    m_targetControl = addToScene(make<TargetTaskControl>(m_targetItem), 1);
}

void CCGamePublicWidget::loadGuideLayer(float) {
    // The flag is cleared as it is read, so the sheets are unloaded once after leaving that battle
    // and not on each later entry.
    if (std::exchange(G::s_isLeave, false)) {  // unload the sprite sheets of the battle between servers
        for (const char* sheet :
             {"GZ001", "GZ002", "GZ003", "GZ004", "GZ005", "GZ006", "GZ007", "GZ008", "GZ009", "citybattle_zd"})
            SpriteFrameCache::shared().removeSheet(std::string("Image/CityBattle/") + sheet + ".plist");
        for (const char* sheet : {"armyRun", "gateArrow", "ship", "taskGood", "observe", "skillTX"})
            SpriteFrameCache::shared().removeSheet(std::string("Image/CrossBattle/") + sheet + ".plist");
    }
    if (CCDirector::shared().getRunningScene()->getChildByTag(Guides::Tag)) return;
    const CCSize screen = CCDirector::shared().getWinSize();
    // One small side is enough to leave out the guides: a screen of 1136 x 320 gets none despite
    // its width.
    if (screen.width <= 480 || screen.height <= 320)
        debugLog("phone screen size : %f*%f", screen.width, screen.height);
    else
        addToScene(make<NewBieGuideDialog>(), 1010);
}
