/*
 * Runs a team's fight against a tower boss, from loading the pictures to opening the reward
 * dialog. A tap on an aperture goes through `OnClick` and `move` to the server. The answer starts
 * a walking soldier in `waitMoveRes`, `strike` sends the attack once the player's own soldier has
 * struck, and `waitAttackBossRes` shows the damage. `m_roster` collects the players seen so far,
 * while `G::knightCurPrisonVec` holds those waiting now; comparing the two tells an attack from a
 * mere list of players.
 */
#include "features/towers/CCKnightTowersFightScene.h"

#include "config/lookups/campaigns.h"
#include "features/towers/CCMilleniumPrisonLayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/messages/character.h"
#include "scenes/battle/ReportLink.h"
#include "state/CCDataUitls.h"
#include "state/isPlayer.h"
#include "state/PlayerQueries.h"
#include "state/towers_prison.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;
using Fight = CCKnightTowersFightLayer;

// Both tables have the same order: a soldier who starts at `Apertures[i]` walks to
// `BeforeBoss[i]`. The server and the button tags count from 1, so aperture 1 is index 0.
static constexpr CCPoint Apertures[] = {{210, 215}, {275, 175}, {340, 135}};
static constexpr CCPoint BeforeBoss[] = {{425, 320}, {457, 263}, {515, 230}};
// The pictures of the walking soldier show him far to the right of their middle. These offsets correct that.
static constexpr CCPoint WalkerShift{-140, 18}, WalkerLabel{323, 146};
static constexpr CCPoint FightToast{300, 192};
static constexpr int FreeAttacks = 3;

// The result is also the key of `m_walkers`, so each place that looks up a soldier must build the
// label with this function. The server's name keeps players of the same name apart.
static std::string labelOf(const KnightMoveInfo& member) {
    const std::string server = nameOfServer(member.serverId.str());
    return server.empty() ? member.name.str() : "[ " + server + " ]" + member.name.str();
}

CCKnightTowersFightScene::CCKnightTowersFightScene() {
    addChild(make<CCSocketErrorLayer>());
    const std::string boss = Towers::bossSheet();
    CCResourceDownload::need({"Image/PlunderWar/LD_{BLUE,CSZ}.plist", boss.c_str(), "UI/a/a461.png"},
                             {this, &CCKnightTowersFightScene::resCheck}, this);
}
// Starts the fight even if pictures are missing, because it has already begun on the server.
void CCKnightTowersFightScene::resCheck() { addChild(make<Fight>()); }

Fight::CCKnightTowersFightLayer() : m_roster(G::knightMoveVec) {
    scaleToScreen(this);
    Towers::addQuitKey(this);
    const int boss = CCMilleniumPrisonLayer::preBossIdent;
    const CCXMLData army = CCDataTools::getKnightTowerBossProperty(boss);
    m_bossName = CCDataTools::getKingTowerBossXML(boss).text("name");
    m_bossLevel = army.number("level");
    m_bossSoldierNum = army.number("soldierNum");

    addSprite(this, "UI/a/a461.png", {}, BottomLeft);
    CCNode* panel = addSpriteFrame(this, "b24.png", {520, 435}, Middle, 2);
    const CCPoint health = middle(panel) + CCPoint{-39, 10};
    m_healthBar = addSpriteFrame(panel, "b26.png", {}, BottomLeft);
    // Centres the full bar on the label. The bar is anchored at its left edge, so when
    // `showHealth` scales it, it shrinks towards the left.
    m_healthBar->setPosition(health - middle(m_healthBar));
    m_healthLabel = addLabel(panel, "", health, Straw, 17);
    CCNode* clock = addSpriteFrame(this, "d839.png", {390, 410});
    m_countdownLabel = addLabel(clock, "", {middle(clock).x, -15}, Straw, 22);

    auto* menu = add(this, make<MyMenu>());
    for (int i = 0; i < 3; ++i) {
        addTextBtn(menu, {i + 1, {"LD_CSZ_01.png", "LD_CSZ_01.png"}, "", Apertures[i]});
        add(this, make<CCSprite>(), Apertures[i])->runAction(Do::forever(Towers::play("LD_CSZ_", 2, 10, 1)));
    }
    m_boss = add(this, make<CCSprite>(), {560, 340});
    m_boss->runAction(Do::forever(playBoss(1, 12, 23)));
    for (size_t i = 0; i < Towers::TeamSize; ++i) {
        // Three slots make a row, and each row is shifted down and to the left. Slot 4 has column
        // 1 and row 1, so it stands at 25 + 65 - 30 = 60 and 203 - 40 - 18 = 145.
        const float column = float(i % 3), row = float(i / 3);
        CCNode* slot =
            addSpriteFrame(this, "LD_BLUE_1_2_01.png", {25 + 65 * column - 30 * row, 203 - 40 * column - 18 * row});
        slot->setVisible(i < m_roster.size());
        m_slotLabels[i] = addLabel(slot, " ", WalkerLabel, White, 15);
    }
    Towers::addChatAndExit(*this, menu, Towers::leavePrison);

    // Needs the health bar and the labels, so it can't run earlier. It shows the state that is
    // already in the globals, without waiting for a message.
    showState();
    schedule(&Fight::updataCountDownDT, 1);
    // The waiting players are polled five times a second, not awaited as a message.
    schedule(&Fight::waitMemberRes, 0.2f);
    await({S_2_C_KNIGHT_TOWER_TEAM_RECONNECT}, &Fight::showState, EachTime);
    await({S_2_C_KNIGHT_TOWER_PLAYER_MOVE}, &Fight::waitMoveRes, EachTime);
    await({S_2_C_KNIGHT_TOWER_PLAYER_ATTACK}, &Fight::waitAttackBossRes, EachTime);
    await({S_2_C_KNIGHT_TOWER_RESULT}, &Fight::waitRewardRes, EachTime);
    G::s_isInKnight = true;
}
Fight::~CCKnightTowersFightLayer() {
    G::s_isInKnight = false;
    // Otherwise the next fight would start with the waiting players of this one.
    G::knightCurPrisonVec.clear();
}

// For the seventh boss, uses only the frames with odd numbers.
CCAction* Fight::playBoss(int phase, int frames, int framesOfSeventh) const {
    const bool isSeventh = CCMilleniumPrisonLayer::preBossIdent == 7;
    return Towers::play(m_bossFrames + to_str(phase) + "_", 4, isSeventh ? framesOfSeventh : frames, 1,
                        isSeventh ? 2 : 1);
}
// Shows the state of the fight. Runs again whenever the server sends the state.
void Fight::showState() {
    // The number of the player's next attack, counted from 1. `OnClick` derives the price from it.
    m_attackOrdinal = int64_t(G::knightTowerReconnectInfo.attacksDone) + 1;
    showHealth(G::knightTowerReconnectInfo.bossDamage);
    updataCountDownDT();
}
// `damage` is the total since the start of the fight, not that of one attack. With 2000 soldiers,
// a damage of 500 leaves 1500 and a scale of 0.75. Negative damage counts as none, and damage
// beyond the last soldier leaves 0. The test of `left` also avoids a division by zero if the boss
// has no soldiers.
void Fight::showHealth(int32_t damage) {
    const int64_t left = std::max<int64_t>(0, int64_t(m_bossSoldierNum) - std::max(damage, 0));
    m_healthBar->setScaleX(left ? float(left) / float(m_bossSoldierNum) : 0);
    m_healthLabel->setString(m_bossName + "    Lv" + to_str(m_bossLevel) + "      " + outOf(left, m_bossSoldierNum));
}
void Fight::updataCountDownDT(float) {
    const auto left = int32_t(G::knightTowerReconnectInfo.secondsLeft.left());
    m_countdownLabel->setString(left <= 3600 ? CCDataUitls::getTimeMiniteStr(left) : CCDataUitls::getTimeHourStr(left));
}
static bool isAmong(const std::vector<KnightMoveInfo>& players, const KnightMoveInfo& player) {
    // Compares only name and server. The other fields, such as the aperture, may differ between
    // two entries for the same player.
    return std::ranges::any_of(players, [&](const KnightMoveInfo& one) {
        return KnightPlayer{one.name, one.serverId}.is(player);
    });
}
void Fight::waitMemberRes(float) {
    const auto& waiting = G::knightCurPrisonVec;
    // Players are added to the roster but never taken out. One who has left the waiting list is
    // still known, and `waitMoveRes` needs that to recognise his attack.
    for (const KnightMoveInfo& one : waiting)
        if (!isAmong(m_roster, one)) m_roster.push_back(one);
    for (size_t i = 0; i < Towers::TeamSize; ++i) {
        m_slotLabels[i]->getParent()->setVisible(i < waiting.size());
        if (i >= waiting.size()) continue;
        const std::string label = labelOf(waiting[i]);
        m_slotLabels[i]->setString(label);
        // A player who waits again has no soldier on the way. The soldier is only hidden here, and
        // `strike` then does nothing for him. The lookup adds an empty entry for a player who has
        // had no soldier yet.
        if (const Weak<CCNode>& walker = m_walkers[label]) walker->setVisible(false);
    }
}

void Fight::OnClick(int aperture) {
    const auto& waiting = G::knightCurPrisonVec;
    // Ignores taps while an earlier move is unanswered, so a quick second tap can't send a second
    // request.
    if (waiting.empty() || isAsking(S_2_C_KNIGHT_TOWER_PLAYER_MOVE)) return;
    if (std::ranges::count(waiting, G::accinfo.roleName, &KnightMoveInfo::name) == 0)
        return toast(game_str("milleniumprison.hasbeeninattack"), Red, FightToast);
    if (m_attackOrdinal <= FreeAttacks) return move(aperture);
    // The fourth attack costs 5 * 4 - 15 = 5, the fifth 10, the sixth 15, and from the seventh on
    // the price stays at 20.
    const int64_t price = std::min<int64_t>(5 * m_attackOrdinal - 15, 20);
    const auto pay = [this, aperture, price] {
        // Checked when the player agrees, not when the question appears, because his gold may have
        // changed in between.
        if (price > G::charInfo.gold) return toast(game_str("rider.label.goldNotEnough"), Red, FightToast);
        move(aperture);
    };
    ask(pay, 10)->setStr(game_str("milleniumprison.costmoney1") + to_str(price) +
                         game_str("milleniumprison.costmoney2"));
}
void Fight::move(int aperture) {
    request(Packet_C2S_KnightTowerTeamPlayerMove{uint8_t(aperture)}, {S_2_C_KNIGHT_TOWER_PLAYER_MOVE});
}
void Fight::waitMoveRes() {
    if (G::knightMoveVec.size() != 1) return;
    const KnightMoveInfo& mover = G::knightMoveVec[0];
    // The server uses this message for two things: to list the waiting players, and to report that one of them attacks.
    // If it names only one player, it reports an attack, unless he is still waiting.
    if (!isAmong(m_roster, mover) || isAmong(G::knightCurPrisonVec, mover)) return;
    if (isPlayer(mover.name, mover.serverId))
        toast(game_str("milleniumprison.joinattackbosssuccess"), Green, FightToast);
    // Brings the server's number into the range of the tables: 1 to 3 become 0 to 2, and anything
    // outside goes to the nearest end.
    const int way = std::clamp<int>(mover.aperture, 1, 3) - 1;
    const std::string label = labelOf(mover);
    // Keeps to one soldier for each player. The entry is overwritten below, and an earlier soldier
    // would then be out of reach for `waitMemberRes`.
    if (const Weak<CCNode>& earlier = m_walkers[label]) earlier->removeFromParent();
    CCNode* walker = addSpriteFrame(this, "LD_BLUE_1_2_01.png", Apertures[way] + WalkerShift, Middle, 2);
    m_walkers[label] = walker;
    addLabel(walker, label, WalkerLabel, White, 17);
    walker->runAction(Do::forever(Towers::play("LD_BLUE_1_2_", 2, 4, 0.5f)));
    const bool isOwn = isPlayer(mover.name);
    if (isOwn) walker->resumeTimers();  // keeps the player's soldier moving during a replay
    // The server sets how long the walk takes. `strike` follows only when the soldier has arrived.
    walker->runAction(Do::sequence({Do::moveTo(float(mover.moveSeconds), BeforeBoss[way] + WalkerShift),
                                    Do::call([this, walker, isOwn] { strike(walker, isOwn); })}));
}
// Loads the fight again if the player's attack gets no answer. Otherwise his soldier could be missing until the end.
void Fight::askAnew(float) {
    // Set before the request goes out, so that it already holds when the answer comes.
    G::isFirstInConnectKnightTower = true;
    send(Packet_C2S_KnightTowerTeamPlayerInfo{});
}
void Fight::strike(CCNode* walker, bool isOwn) {
    if (!walker->isVisible()) return;
    // Every soldier plays the blow, but only the player's own one sends an attack, because this
    // client speaks for him alone. The timer of 30 seconds runs until `waitAttackBossRes` sees his
    // attack answered.
    const auto struck = [this, isOwn] {
        if (!isOwn) return;
        send(Packet_C2S_KnightTowerTeamAttack{});
        scheduleOnce(&Fight::askAnew, 30);
    };
    walker->runAction(
        Do::sequence({Do::repeat(Towers::play("LD_BLUE_1_3_", 2, 8, 1), 2), Do::call(struck), Do::remove()}));
    // The boss may already be gone, because `waitRewardRes` discards it after a victory.
    if (m_boss) m_boss->runAction(Do::sequence({playBoss(2, 16, 23), playBoss(3, 9, 17)}));
}

void Fight::waitAttackBossRes() {
    const auto& attack = G::knightAttackInfo;
    if (isPlayer(attack.name, attack.serverId)) {
        // Counts only the player's own attacks. After his third, the number is 4 and the next
        // attack costs gold.
        ++m_attackOrdinal;
        unschedule(&Fight::askAnew);
    }
    // Copies the report and the server, because the notice may be tapped after another attack has
    // overwritten `G::knightAttackInfo`. Without a report, the tap does nothing.
    const auto replay = [report = attack.reportId, serverId = attack.reportServerId.str()] {
        if (!report) return;
        replayBattle(report, hostOfServer(serverId));
    };
    CCNoticeLayer::sharedNoticeLayer1(50, true)->showMsgContByClickLeftAlignment(
        attack.name.str() + game_str("milleniumprison.attackboss1") + m_bossName +
            game_str("milleniumprison.attackboss2") + to_str(G::laskBossBlood) +
            game_str("milleniumprison.attackboss3") + game_str("milleniumprison.attackboss4"),
        "0xffff99", {5, 352}, replay);
    showHealth(attack.bossDamage);
}
void Fight::waitRewardRes() {
    // The boss disappears only after a victory, but the reward dialog opens after a defeat too.
    if (G::knightTowerRes.isWon()) discard(m_boss);
    addToScene(make<CCKnightTowersFightReward>(), 60);
}
