#include "features/plunder/CCCrossPlunderBattlefieldDialog.h"

#include "config/lookups/skills.h"
#include "features/plunder/CCCrossPlunderDialog.h"
#include "features/plunder/CCCrossPlunderRankDialog.h"
#include "features/plunder/CCCrossPlunderResultDialog.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/CCDataUitls.h"
#include "state/isPlayer.h"
#include "state/plunder.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CDialogButtonWidget.h"

using namespace Protocol;
using Battlefield = CCCrossPlunderBattlefieldDialog;

namespace {

enum FieldTag { LeaveFieldTag = 1, FieldRanksTag };
enum PlunderSkill { RobotSkill = 1, StrengthSkill, RestSkill };
constexpr int FinalPhase = 600;  // seconds; queued armies set out only in this last phase of the war
constexpr int RefillSeconds = 30;
constexpr size_t MostNotices = 12;  // older notices have already moved off the screen

CCPoint storeAt(size_t index) {
    const auto i = float(index % Lanes::Count);
    return index < Lanes::Count ? CCPoint{95 + 70 * i, 240 - 50 * i} : CCPoint{500 + 65 * i, 450 - 35 * i};
}

}  // namespace

static const Opens<Battlefield> NAMELESS{[] { Battlefield::addDialogToScene(); }};

void Battlefield::OnInit() {
    G::s_crossServerPlunderNeedShowTip = false;
    AddCmdIdObserver({S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER, S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_STATE,
                      S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_WAR_HISTORY, S_2_C_CROSS_SERVER_PLUNDER_WAR_SYN_CREDIT,
                      S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, S_2_C_CROSS_SERVER_PLUNDER_WAR_NEW_JOIN_PLAYER,
                      S_2_C_CROSS_SERVER_PLUNDER_WAR_REACH_END_PLAYERS, S_2_C_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL,
                      S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, S_2_C_CROSS_SERVER_PLUNDER_WAR_PUNDER_RES,
                      S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_RES, S_2_C_CROSS_SERVER_PLUNDER_WAR_FIGHT_RESULT,
                      S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_SKILL_PLAYER, S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_UPDATE});
    m_backdrop->setVisible(false);
    addSpriteFrame(this, "KFLD_01.png", {400, 240});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 50);
    m_march = add(this, make<CrossPlunderMarch>([this](const PlunderWarBattleRes& result) {
                      addHistoryRecord(result.winner, result.loser, result.battleId);
                  }),
                  {}, 100);
    await(
        {S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER, S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_WAIT_LIST,
         S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_MOVE_LIST},
        [this] { m_march->begin(); }, Quietly);
    send(Packet_C2S_CrossServerPlunderWarReEnter());
    send(Packet_C2S_CrossServerPlunderWarGetServerTimer());
    scheduleOnce(&Battlefield::addLeaveButton, CrossPlunder::Patience);
}
void Battlefield::addLeaveButton(float) {
    if (!m_menu->getChildByTag(LeaveFieldTag))
        addTextBtn(m_menu, {LeaveFieldTag, "c232", "crossplunder.battlefield2", {60, 285}, Sand, 16});
}
void Battlefield::buildField() {
    m_information =
        make<CCCrossPlunderInformationDialog>(Callback<int>(this, &Battlefield::OnSkillRelease))->open(this);
    m_history = CCCrossPlunderHistoryDialog::addDialogToScene(this);
    addTextBtn(m_menu, {FieldRanksTag, "c208", "crossplunder.battlefield1", {60, 340}, Sand, 16});
    addLeaveButton();
    for (size_t i = 0; i < 2 * Lanes::Count; ++i) {
        m_resPoints.push_back(
            {Lanes::addLoop(this, "QT141_00", 12, 0.9f, storeAt(i)), addLabel(this, "", storeAt(i), Green), 0});
    }
    showPoints();
    beginAndEndPostion();
    showHistory();
}
void Battlefield::beginAndEndPostion() {
    const auto& players = G::s_crossServerPlunderWarSendAllPlayer.rows;
    const auto own = std::ranges::find_if(
        players, [](const PlunderWarPlayer& player) { return isPlayer(player.name, player.serverId); });
    if (m_mySide || m_resPoints.empty() || own == players.end()) return;
    m_mySide = own->side == 1 ? 1 : 2;
    auto* circles = add(this, make<MyMenuNotPass>(), {}, 50);
    for (int tag = 0; tag < 2 * Lanes::Count; ++tag)
        Lanes::addCircle(circles, tag, Lanes::gateOf(tag / Lanes::Count + 1, tag % Lanes::Count) + CCPoint{10, 0}, 0,
                         {this, &Battlefield::calLBackTouchCsz});
    Lanes::addArrows(this, m_mySide, 0);
}

void Battlefield::OnClick(int tag) {
    if (tag == LeaveFieldTag) return menuCloseCallback();
    CCCrossPlunderRankDialog::addDialogToScene(this);
}
void Battlefield::menuCloseCallback(CCObject*) {
    if (m_information) m_information->Close();
    if (m_history) m_history->Close();
    if (auto* ranks = CCCrossPlunderRankDialog::pThis) ranks->Close();
    // The server sends these lists again when the player returns.
    G::s_crossServerPlunderWarSendMoveList = {};
    G::s_crossServerPlunderWarSendWaitList = {};
    Close();
    if (auto* lobby = CCCrossPlunderDialog::pThis) lobby->Close();
}

// The state of the war, as the server sends it

// Handle these messages at once. Otherwise the next one of the same kind would overwrite the data. All others can wait
// for `OnCmdIdObserver`.
bool Battlefield::OnCmdIdObserverImmediately(int id) {
    switch (id) {
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_NEW_JOIN_PLAYER: {
            const auto& joiner = G::s_crossServerPlunderWarNewJoinPlayer;
            m_march->queue({joiner.side, joiner.channel, joiner.robot, joiner.who});
            break;
        }
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_RES:
            for (const auto& result : G::s_crossServerPlunderWarBattleRes.rows) m_march->decide(result);
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_REACH_END_PLAYERS:
            for (const auto& end : G::s_crossServerPlunderWarReachEndPlayers.rows) m_march->removeItem(end);
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_SKILL_PLAYER:
            m_march->addSkillInHero(G::s_crossServerPlunderWarSendSkillPlayer);
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE:
            if (G::s_crossServerPlunderWarJoinBattle.result == 0) m_march->own.joined = false;
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_PUNDER_RES:
            if (G::s_crossServerPlunderWarPlunderRes.piece != LastPlunderPiece) break;
            for (const auto& plunder : G::s_crossServerPlunderWarPlunderRes.rows) showPlunder(plunder);
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_UPDATE: refillPoints(); break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_SYN_CREDIT:
            m_credit = G::s_crossServerPlunderWarSynCredit;
            scheduleOnce(&Battlefield::refreshAllWidgets);
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL:
            releaseSkillEnd();
            scheduleOnce(&Battlefield::refreshAllWidgets);
            break;
        default: return false;
    }
    return true;
}
bool Battlefield::OnCmdIdObserver(int id) {
    switch (id) {
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER:
            beginAndEndPostion();
            showHistory();
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_STATE: showPoints(); break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_WAR_HISTORY:
            m_hasHistory = true;
            showHistory();
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER:
            if (m_resPoints.empty()) buildField();
            takeTimes();
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_FIGHT_RESULT:
            CCCrossPlunderResultDialog::showResult(this, G::s_crossServerPlunderWarSendAllPlayer.battleId);
    }
    return true;
}

void Battlefield::takeTimes() {
    const auto& timer = G::s_crossServerPlunderWarGetServerTimer;
    const int64_t untilMarch = int64_t(timer.endTime) - timer.serverTime - FinalPhase;
    if (untilMarch > 0) m_credit.colddownTimestamp = timer.endTime - FinalPhase;
    m_march->admitAfter(float(untilMarch));
    refreshAllWidgets(0);
}
void Battlefield::refreshAllWidgets(float) {
    if (!m_information) return;
    m_information->showNumbers(m_credit, G::s_crossServerPlunderWarGetServerTimer.endTime);
    if (!m_skillArmed) m_information->hideSkillHighlight();
}

void Battlefield::showHistory() {
    const bool hasNames = G::s_crossServerPlunderWarSendAllPlayer.piece == LastPlunderPiece;
    if (!m_hasHistory || !hasNames) return;
    auto battles = G::s_crossServerPlunderWarLoadWarHistory.battles;
    std::ranges::stable_sort(battles, {}, &PlunderWarBattleHistory::order);
    for (const auto& battle : battles) addHistoryRecord(battle.winner, battle.loser, battle.battleId);
}
void Battlefield::addHistoryRecord(const PlunderWarId& winner, const PlunderWarId& loser, uint64_t battleId) {
    if (m_history) m_history->addHistoryRecord({CrossPlunder::nameOf(winner), CrossPlunder::nameOf(loser), battleId});
}

void Battlefield::showPlunder(const PlunderWarPlunderRes& plunder) {
    const bool isBySide2 = plunder.side == 2;
    // Show no notices while a replay covers the battlefield. They would pile up, because they don't fade out meanwhile.
    if (isRunning()) {
        const char* key = isBySide2 ? "crossplunder.battlefield14" : "crossplunder.battlefield13";
        m_notices->showMsgCont(game_str(key, CrossPlunder::nameOf(plunder.who), plunder.noticeValue), "0x00ff00",
                               {400, 240});
        const auto& notices = m_notices->getChildren();
        if (notices.size() > MostNotices)
            m_notices->removeChild(
                *std::ranges::find_if(notices, [](CCNode* node) { return dynamic_cast<CCLabel*>(node); }));
    }
    if (plunder.point >= Lanes::Count || m_resPoints.empty()) return;
    const size_t index = plunder.point + (isBySide2 ? 0 : Lanes::Count);
    m_resPoints[index].effect->setVisible(false);
    m_resPoints[index].endTime = CCDataUitls::serverTime() + RefillSeconds;
    if (isRunning())
        CDialogButtonWidget::playAnimal(this, storeAt(index) + CCPoint{0, isBySide2 ? 30.f : 20.f}, 12, "QT142_00",
                                        0.6f, 0);
}
void Battlefield::showPoints() {
    for (size_t i = 0; i < m_resPoints.size(); ++i) {
        const auto& point = G::s_crossServerPlunderWarResState.points[i % Lanes::Count].sides[i / Lanes::Count];
        m_resPoints[i].endTime = point.endTime;
        m_resPoints[i].effect->setVisible(point.state != 0);
    }
    OnTick();
}
void Battlefield::refillPoints() {
    for (size_t i = 0; i < 2 * Lanes::Count; ++i) {
        const size_t side = i / Lanes::Count, lane = i % Lanes::Count;
        if (!(G::s_crossServerPlunderWarResUpdate.masks[side] >> lane & 1)) continue;
        G::s_crossServerPlunderWarResState.points[lane].sides[side].state = 1;
        if (m_resPoints.empty()) continue;
        m_resPoints[i].effect->setVisible(true);
        m_resPoints[i].timeLabel->setVisible(false);
    }
}
void Battlefield::OnTick() {
    for (const BattleResInfo& point : m_resPoints) {
        const int64_t left = point.effect->isVisible() ? 0 : point.endTime - CCDataUitls::serverTime();
        point.timeLabel->setVisible(left > 0);
        if (left > 0) point.timeLabel->setString(CCDataUitls::getTimeMiniteStr(int32_t(left)));
    }
}

// Actions of the player

bool Battlefield::isCoolingDown() const { return m_credit.colddownTimestamp > CCDataUitls::serverTime(); }
int64_t Battlefield::secondsLeft() const {
    return G::s_crossServerPlunderWarGetServerTimer.endTime - CCDataUitls::serverTime();
}

void Battlefield::calLBackTouchCsz(CCObject* circle) {
    const int tag = static_cast<CCNode*>(circle)->getTag();
    if (tag / Lanes::Count + 1 != m_mySide) return;
    if (m_taps.noteSecondTap(tag)) return;
    const auto channel = uint8_t(tag % Lanes::Count);
    if (std::exchange(m_skillArmed, false)) {
        m_taps.ignoreQuickTaps();  // otherwise the third one would also send the army
        send(Packet_C2S_CrossServerPlunderWarReleaseSkill{.skillId = RobotSkill, .targetChannel = channel});
        return refreshAllWidgets(0);
    }
    if (m_march->own.joined) return refuse("plunder.alreadyinqueue");
    if (isCoolingDown() && secondsLeft() < FinalPhase) return refuse("plunder.cooldowning");
    m_march->own = {.joined = true, .channel = channel};
    request(Packet_C2S_CrossServerPlunderWarJoinBattle{channel}, {S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE});
    whenLost(S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, [this] { m_march->forgetOwnUnlessSeen(); });
    toast(game_str("crossplunder.battlefield20"));
}

void Battlefield::OnSkillRelease(int ident) {
    const int cost = CCDataTools::getPlunderSkillCostById(ident);
    if (cost == -1) return;
    if (m_credit.fury < cost) return refuseSkill("crossplunder.battlefield17");
    const CrossPlunderMarch::Own& own = m_march->own;
    switch (ident) {
        case RobotSkill:
            m_skillArmed = !m_skillArmed;
            return m_skillArmed ? refuse("crossplunder.battlefield16") : refuseSkill(nullptr);
        case StrengthSkill:
            if (!own.joined || own.isStrengthened) return refuseSkill("crossplunder.battlefield19");
            return request(
                Packet_C2S_CrossServerPlunderWarReleaseSkill{.skillId = StrengthSkill, .channel = own.channel},
                {S_2_C_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL});
        case RestSkill:
            if (secondsLeft() > FinalPhase) return refuseSkill(nullptr);
            if (!isCoolingDown()) return refuse("crossplunder.battlefield18");
            return request(Packet_C2S_CrossServerPlunderWarReleaseSkill{.skillId = RestSkill},
                           {S_2_C_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL});
    }
}
void Battlefield::refuseSkill(const char* key) {
    if (key) refuse(key);
    m_information->hideSkillHighlight();
}
void Battlefield::releaseSkillEnd() {
    const auto& reply = G::s_crossServerPlunderWarReleaseSkill;
    if (reply.result != 1) return;
    if (reply.skillId == StrengthSkill) m_march->strengthenOwn();
    if (reply.skillId != RestSkill) return;
    m_credit.fury = reply.fury;
    m_credit.colddownTimestamp = uint32_t(CCDataUitls::serverTime());
}
