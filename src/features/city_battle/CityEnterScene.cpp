#include "features/city_battle/CityEnterScene.h"

#include "features/chat/CCChatDialog.h"
#include "features/city_battle/BattleTeamDialog.h"
#include "features/city_battle/CityBattle.h"
#include "features/city_battle/CityBattleIntroduce.h"
#include "features/city_battle/CityBattleRankPanel.h"
#include "features/city_battle/CityBattleResultDialog.h"
#include "features/tile_war/CCBattleHangUpLayer.h"
#include "hud/CCGamePublicWidget.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/MyThread.h"
#include "state/CCDataUitls.h"
#include "state/chat.h"
#include "state/city_battle.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"
#include "ui/Numbers.h"
#include "ui/Overlay.h"

using namespace Protocol;

namespace {

Weak<CCMenu> s_lobbyMenu;

class CityEnterLayer : public CCLayer, public Widgets {
public:
    CityEnterLayer();

private:
    using Status = Packet_S2C_CityDefenseBattleStatus;
    enum Tag { Chat, Invite, Exchange, OneKey, Automatic, Rules, Cancel, Exit, Ranking };
    enum WindowTag { ChatWindow = 1004326, RulesWindow };
    static constexpr int Fields = 3, LevelAbove[Fields] = {80, 150, 180}, OneKeyGold = 20;

    void addField(int field);
    void begin(float);
    void enterBegin();
    void askForSignUps(float = 0) { send(Packet_C2S_CityDefenseBattleLoadSignupStatus()); }
    void showSignUps();
    void nextSignTime(float = 0);
    void showBooked(bool isBooked);
    void OnClick(int tag) override;
    static void closeWindows();

    bool refusesBooking(int z);
    void enterField(int field);
    void openTeam(int field);
    void reopenTeam(float);
    void callToBattle();
    void closeTeam();
    void cancelBooking();
    void bookingCancelled(float);
    void offerAutomaticPlay();
    void waitMeunAutoBattle();
    void offerOneKeyBattle();
    void oneKeyAnswered();
    void invite();
    void allowInvitation(float) { m_mayInvite = true; }
    void toggleRanking();
    void leave();

    CCMenu* m_menu;
    CCSprite *m_panels[Fields], *m_statePicture, *m_rankingSigns[2];
    CCLabel* m_counters[Fields];
    CCLabelBMFont* m_countdown;
    CCNode* m_rankingCaption;
    Weak<BattleTeamDialog> m_team;
    int m_field = 0, m_shownState = -1;
    int64_t m_shownSeconds = -1;
    bool m_mayInvite = true;
};

CityEnterLayer::CityEnterLayer() {
    scaleToScreen(this);
    addSprite(this, "UI/a/a506.png", {}, BottomLeft);
    CCSprite* bar = addSprite(this, "UI/a/a491.png", {400, 448});
    addSpriteFrame(bar, "d862.png", {147, 40});
    m_statePicture = addSpriteFrame(bar, "d863.png", {297, 40});
    addSpriteFrame(bar, "d839_1.png", {407, 50});
    m_countdown = addNumber(bar, {407, 32});
    m_countdown->setString("00:00:00");
    m_countdown->setScale(1.3f);
    s_lobbyMenu = m_menu = add(this, make<CCMenu>(), {}, 5);
    for (int field = 1; field <= Fields; ++field) addField(field);

    static constexpr Button buttons[] = {
        {Chat, "c47", "cities.battle.text16", {90, 27}},        {Invite, "c47", "cities.battle.text128", {220, 27}},
        {Exchange, "c47", "cities.battle.text10", {350, 27}},   {OneKey, "c47", "cities.battle.text146", {220, 27}},
        {Automatic, "c47", "cities.battle.text147", {610, 27}}, {Rules, "c47", "cities.battle.text129", {480, 27}},
        {Cancel, "c47", "cities.battle.text6", {610, 27}},      {Exit, "c48", "cities.battle.text7", {740, 27}}};
    addTextBtns(m_menu, buttons);
    showBooked(false);
    m_menu->getChildByTag(Automatic)->setVisible(G::s_cityDefenseBattleStatus.state == Status::Open);

    m_rankingCaption = add(this, make<CCNode>());
    addSpriteFrame(m_rankingCaption, "d832.png", {670, 410});
    addLabel(m_rankingCaption, game_str("cities.battle.text121"), {640, 410}, Straw, 18);
    CCNode* toggle = addTextBtn(m_menu, {Ranking, "c65", "", {760, 410}});
    m_rankingSigns[0] = addSpriteFrame(toggle, "d865_1.png", middle(toggle));
    m_rankingSigns[1] = addSpriteFrame(toggle, "d865_2.png", middle(toggle));
    m_rankingSigns[1]->setVisible(false);

    CityBattle::addQuitKey(this);
    // The wait indicator appears on the running scene, so wait until this one runs.
    scheduleOnce(&CityEnterLayer::begin);
}

void CityEnterLayer::addField(int field) {
    CCSprite* panel = m_panels[field - 1] = addSpriteFrame(this, "d867.png", {200.f * float(field), 240});
    const float x = middle(panel).x;
    addSpriteFrame(panel, "d867_" + to_str(field) + ".png", {x, 188});
    addLabel(panel, game_str(CityBattle::numberedKey(150 + field)), {x, 133}, CityBattle::Lemon, 18);
    m_counters[field - 1] = addLabel(panel, game_str("cities.battle.text4") + " " + outOf(0, CityBattle::Players),
                                     {x, 92}, CityBattle::Cyan, 18);
    auto* enter = addTextBtn(add(panel, make<MyMenuNotPass>()),
                             {field, {"c235_1.png", "c235_2.png", "c235_2.png"}, "cities.battle.text5", {x, 47}},
                             [this, field] { enterField(field); });
    enter->getLook(enter->Disabled)->setOpacity(100);
    enter->setEnabled(G::mainLevel() > LevelAbove[field - 1]);
    panel->setVisible(G::s_cityDefenseBattleStatus.state == Status::Open);
}

void CityEnterLayer::begin(float) {
    await({S_2_C_CITY_DEFENSE_BATTLE_SIGNUP_STATUS}, &CityEnterLayer::showSignUps, EachTime);
    await({S_2_C_CITY_DEFENSE_BATTLE_FORMATION}, &CityEnterLayer::callToBattle, EachTime);
    await({S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT}, &CityEnterLayer::enterBegin);
    askForSignUps();
    send(Packet_C2S_CityDefenseBattleLoadChallengeNum());
    send(Packet_C2S_CityDefenseBattleLoadTotalCreditRank());
    send(Packet_C2S_CityDefenseBattleLoadWeekCreditRank());
}
void CityEnterLayer::enterBegin() {
    const bool isInvited = G::keepInvitation(InvitationTo::CityBattle);
    G::m_chatAutoJoinTeam = false;
    if (!G::s_cityBattleWaitPlayerList.players.empty()) {
        m_field = G::m_cityBattleSceneEnterLvl;
        CCProgress::openProgress();
        scheduleOnce(&CityEnterLayer::reopenTeam, 0.3f);
    } else if (isInvited) {
        // Check the number of the field, because another player wrote the link.
        const int field = G::m_chatAutoJoinTeamStr.size() > 1 ? std::atoi(G::m_chatAutoJoinTeamStr[1].c_str()) : 0;
        if (field == 1 || (field > 1 && field <= Fields && G::mainLevel() > LevelAbove[field - 1])) enterField(field);
    }
    schedule(&CityEnterLayer::askForSignUps, 1.5f);
    schedule(&CityEnterLayer::nextSignTime);
    nextSignTime();
}

void CityEnterLayer::showSignUps() {
    for (size_t i = 0; i < Fields; ++i)
        m_counters[i]->setString(game_str("cities.battle.text4") + " " +
                                 outOf(G::s_cityDefenseBattleSignupStatus.players[i], CityBattle::Players));
}
// Updates the lobby: its buttons, the state of the event, and the countdown.
void CityEnterLayer::nextSignTime(float) {
    // The waiting room may have closed by itself. Then the buttons for cancelling and inviting must disappear.
    if (!m_team && m_menu->getChildByTag(Cancel)->isVisible()) showBooked(false);
    const Status& status = G::s_cityDefenseBattleStatus;
    const bool isOpen = status.state == Status::Open, isKnown = isOpen || status.state == Status::Closed;
    if (isKnown && std::exchange(m_shownState, status.state) != status.state) {
        m_statePicture->setDisplayFrame(SpriteFrameCache::shared().find(isOpen ? "d863_1.png" : "d863.png"));
        for (CCSprite* panel : m_panels) panel->setVisible(isOpen);
    }
    int64_t seconds = G::s_cityBattleMoveCDTimes.beginning.left();
    if (seconds == 0 && isKnown) seconds = status.left(isOpen ? Status::UntilClosed : Status::UntilOpen);
    if (std::exchange(m_shownSeconds, seconds) == seconds) return;
    m_countdown->setVisible(seconds > 0);
    m_countdown->setString(CCDataUitls::getTimeHourStr(int32_t(seconds)));
}
void CityEnterLayer::showBooked(bool isBooked) {
    for (int tag : {OneKey, Automatic}) m_menu->getChildByTag(tag)->setVisible(!isBooked);
    for (int tag : {Cancel, Invite}) m_menu->getChildByTag(tag)->setVisible(isBooked);
}

void CityEnterLayer::OnClick(int tag) {
    switch (tag) {
        case Chat: return addToScene(make<CCChatDialog>(false))->setTag(ChatWindow);
        case Invite: return invite();
        case Exchange:
            if (m_rankingSigns[1]->isVisible()) toggleRanking();
            closeWindows();
            return CCDialogBase1::openTab(Tab::ExchangeEquipment);
        case OneKey: return offerOneKeyBattle();
        case Automatic: return offerAutomaticPlay();
        case Rules: closeWindows(); return addToScene(make<CityBattleIntroduce>())->setTag(RulesWindow);
        case Cancel: return cancelBooking();
        case Exit: return leave();
        case Ranking: return toggleRanking();
    }
}
void CityEnterLayer::closeWindows() {
    closeOverlay(ChatWindow);
    closeOverlay(RulesWindow);
}

// True if the player can't book a place yet. A box tells him how long he must wait.
bool CityEnterLayer::refusesBooking(int z) {
    const int32_t left = G::s_cityDefenseBattleStatus.left(Status::UntilNextBooking);
    if (left > 0) tell(game_str("cities.battle.text11") + to_str(left) + game_str("cities.battle.text12"), OneLine, z);
    return left > 0;
}
void CityEnterLayer::enterField(int field) {
    m_field = field;
    closeTeam();
    if (refusesBooking(1033)) return;
    const int level = G::mainLevel(), fieldsTooLow = (level > LevelAbove[1]) + (level > LevelAbove[2]) + 1 - field;
    const char* warning = G::s_cityBattleChallengeNum.count && !G::s_isAutoStartCityBattleHangUp
                              ? "cities.battle.text156"
                          : fieldsTooLow == 2 ? "cities.battle.text91"
                          : fieldsTooLow == 1 ? "cities.battle.text92"
                                              : nullptr;
    if (!warning) return openTeam(field);
    ask([this, field] { openTeam(field); }, 1033)->setStr1(game_str(warning));
}
void CityEnterLayer::openTeam(int field) {
    closeWindows();
    closeTeam();
    m_team = addToScene(make<BattleTeamDialog>(field));
    showBooked(true);
}
void CityEnterLayer::reopenTeam(float) {
    CCProgress::closeProgress();
    if (!m_team && !G::s_cityBattleWaitPlayerList.players.empty()) openTeam(0);
}
// If the battle begins while no waiting room is open, opens one as soon as the lobby's buttons are visible.
void CityEnterLayer::callToBattle() {
    const auto open = [this] {
        if (!m_team && G::s_cityDefenseBattleStatus.state == Status::InBattle) openTeam(0);
    };
    when([this] { return m_menu->isVisible(); }, open, Quietly);
}
void CityEnterLayer::closeTeam() { discard(m_team); }
// Cancels the booking. After a second, the game treats it as cancelled, even if the server hasn't answered.
void CityEnterLayer::cancelBooking() {
    closeTeam();
    showBooked(false);
    G::s_isAutoStartCityBattleHangUp = G::s_isAutoEnterCityBattle = false;
    CCProgress::openProgress();
    send(Packet_C2S_CityDefenseBattleQuit());
    scheduleOnce(&CityEnterLayer::bookingCancelled, 1);
}
void CityEnterLayer::bookingCancelled(float) {
    leaveCityBattleWaitList();
    CCProgress::closeProgress();
}

void CityEnterLayer::offerAutomaticPlay() {
    if (refusesBooking(50)) return;
    const auto openSettings = [this] {
        G::s_isAutoCityBattle = false;
        addToScene(make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CityLobby,
                                             Callback<bool>(this, &CityEnterLayer::waitMeunAutoBattle)),
                   1024);
    };
    if (G::s_cityBattleChallengeNum.count == 0) return openSettings();
    ask(openSettings, 50)->setStr1(game_str("cities.battle.text156"));
}
void CityEnterLayer::waitMeunAutoBattle() {
    const int level = G::mainLevel();
    if (!G::s_isAutoStartCityBattleHangUp || m_team || level <= LevelAbove[0] || level > 209) return;
    enterField(1 + (level > LevelAbove[1]) + (level > LevelAbove[2]));
}

// Offers the reward of today's battle without the battle itself.
void CityEnterLayer::offerOneKeyBattle() {
    if (G::s_cityBattleChallengeNum.count) return refuse("cities.battle.text154");
    const bool isFree = G::charInfo.vipLevel >= 8 || G::mainLevel() >= 150;
    CCOKDialog* box = ask([this, isFree] {
        if (!isFree && G::charInfo.gold < OneKeyGold) return refuse("rich.label.goldNotEnough");
        G::isHasCostNotice[CostNotice::OneKeyCityBattle] = true;
        request(Packet_C2S_CityDefenseBattleDrawRewardOnce(),
                oneOf({S_2_C_CITY_DEFENSE_BATTLE_DRAW_REWARD_ONCE, S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE}),
                &CityEnterLayer::oneKeyAnswered);
    });
    isFree ? box->setStr(game_str("cities.battle.text158")) : box->costNotice1("cities.battle.text148", OneKeyGold, 1);
    box->OkNoticeExt1("cities.battle.text157");
}
void CityEnterLayer::oneKeyAnswered() {
    if (takeMark(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE)) return refuse("eq.errored");
    ++G::s_cityBattleChallengeNum.count;
    G::s_cityBattleResult.rewardBase = int16_t(G::s_cityDefenseBattleDrawRewardOnce.rewardBase);
    G::s_cityBattleFormation.battleId = G::s_cityDefenseBattleDrawRewardOnce.battleId;
    addToScene(make<CityBattleResultDialog>(true), 66);
}

void CityEnterLayer::invite() {
    if (!std::exchange(m_mayInvite, false)) return refuse("cities.battle.text140");
    const int room = CityBattle::Players - int(G::s_cityBattleWaitPlayerList.players.size());
    const std::string words = game_str("cities.battle.text141", room) + "multibattle.label.attackLink" +
                              InvitationTo::CityBattle + "," + to_str(m_field) + ",1,1";
    send(Packet_C2S_ChatMsg{2, MyThread::SERVER_ID, {}, 1, {1, words}});
    toast(game_str("dialog.af.info15"), Leaf);
    scheduleOnce(&CityEnterLayer::allowInvitation, 10);
}
void CityEnterLayer::toggleRanking() {
    const bool opens = m_rankingSigns[0]->isVisible();
    m_rankingSigns[0]->setVisible(!opens);
    m_rankingSigns[1]->setVisible(opens);
    m_rankingCaption->setVisible(!opens);
    opens ? CityBattleRankPanel::openCityBattleRankPanel() : CityBattleRankPanel::closeCityBattleRankPanel();
}
void CityEnterLayer::leave() {
    findOverlay<CCGamePublicWidget>(CCGamePublicWidget::Tag, CityBattle::returnToCity())->enterDailyMission();
}

}  // namespace

static const Opens<CityEnterScene> NAMELESS;

CityEnterScene::CityEnterScene() {
    addChild(make<CityEnterLayer>());
    addChild(make<CCSocketErrorLayer>());
}
void CityEnterScene::enter() { CityBattle::changeScene(make<CityEnterScene>()); }
CCNode* CityEnterScene::getBattleMenu() { return s_lobbyMenu.get(); }
void CityEnterScene::showBattleMenu(bool isShown) {
    if (s_lobbyMenu) s_lobbyMenu->setVisible(isShown);
}
