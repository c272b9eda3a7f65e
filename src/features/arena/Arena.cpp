/*
 * Works out the values that the arena's dialogs display and plays back its reports. Times come
 * from the device's clock plus a shared correction, and rewards from the server's settings, which
 * are parsed again at each call. A replay first selects a report with `chooseReport`, then opens
 * the layer or scene that shows it. To play a duel and its battle in a row, `replay` attaches a
 * waiting node to the caller's screen, and this node starts the battle once the duel is gone.
 */
#include "features/arena/Arena.h"

#include "app/DebugLog.h"
#include "config/lookups/contests.h"
#include "engine/CCDirector.h"
#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/Notifications.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "net/messages/generals.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/arena.h"
#include "state/chooseReport.h"
#include "state/fightForce.h"
#include "state/isPlayer.h"
#include "state/ownGeneral.h"

int32_t Arena::now() { return int32_t(Clock::now()) + G::s_athleticsFixServerTimeDelta; }

// Rounds down to the largest unit that fits: 7300 seconds give 7300 / 3600 = 2 with the text for
// hours. A battle of this very second, or one that seems to lie in the future because the clocks
// differ, gives an empty text.
std::string Arena::timeSince(int32_t battleTime) {
    const int32_t seconds = now() - battleTime;
    if (seconds <= 0) return "";
    if (seconds < 60) return game_str("athletics.history.text2", seconds);
    if (seconds < 3600) return game_str("athletics.history.text3", seconds / 60);
    if (seconds < 86400) return game_str("athletics.history.text4", seconds / 3600);
    return game_str("athletics.history.text5", seconds / 86400);
}

// The sum includes `powerBonus`, which arrives with the arena's data and which
// `CCAthleticsDialog::showAll` may fill in. So the same general can get another power after a
// load. Id 0, which stands for nobody, gives 0.
int32_t Arena::powerOf(uint32_t generalId) {
    auto* general = ownGeneral(generalId);
    if (!general) return 0;
    const int32_t links = CCDataTools::getGeneralLinkAddPower(generalId)[5];
    debugLog("generalLinkAddVe[5]=%d", links);
    return general->strength + general->addStrength + G::s_loadAthleticsInfo.powerBonus +
           G::rankPowerAtriInfo.horseEffect28 + links;
}

Reward Arena::reward(int type, int value, bool perLevel) {
    // The value is widened before the multiplication, so that a large value times the level can't
    // overflow 32 bits. A value of 200 at level 30 gives 6000 with `perLevel`, otherwise 200.
    return Reward::ofType(type, int64_t(value) * (perLevel ? G::mainLevel() : 1));
}

Json::Value Arena::config() { return readJson(G::s_getAthleticsConfig.config.str()); }
std::vector<Reward> Arena::rewardsOf(uint32_t rank) {
    const std::string band = to_str(CCDataTools::getArenaRewardRank(int(rank)));
    // Keeps the parsed settings alive while the loop below walks through a part of them. Each
    // entry is an array of type, value and a flag for `perLevel`: [3, 200, 1] at level 10 becomes
    // 2000 of type 3. Entries that aren't arrays are skipped.
    const Json::Value all = config();
    std::vector<Reward> rewards;
    for (const Json::Value& one : jsonField(jsonField(all, "reward"), band.c_str()))
        if (one.isArray()) rewards.push_back(reward(jsonNumber(one[0]), jsonNumber(one[1]), jsonNumber(one[2]) != 0));
    return rewards;
}

std::string Arena::serverOf(const Protocol::AthleticsPlayer& player, const char* key) {
    const std::string server = player.serverId.str();
    return CCDataUitls::isLocalArena() || isOwnServer(server) ? "" : game_str(key, server);
}

// The arena across servers keeps all its reports on one host. Without a host, `chooseReport` uses the player's own
// server.
static std::string reportHost() { return CCDataUitls::isLocalArena() ? "" : G::s_athleticsStatus[1].address.str(); }
// Neither the layer of the duel nor the scene of the battle gets the report's id as an argument.
// That's why `chooseReport` has to run before they open, here and in `playBattle`.
static void playDuel(const std::string& host, const std::string& id, const std::string& result,
                     const std::string& closedNotice) {
    chooseReport(id, host);
    CChallengeBattleSence::openChallengeBattleLayer(result, closedNotice, "0x00ff00", "UI/a/a370.png");
}
static void playBattle(const std::string& host, const std::string& id) {
    chooseReport(id, host);
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}
void Arena::replayDuel(uint64_t reportId) {
    playDuel(reportHost(), CCDataUitls::convertReportIdToStr(reportId), "", "");
}
void Arena::replayBattle(uint64_t reportId) { playBattle(reportHost(), CCDataUitls::convertReportIdToStr(reportId)); }

// Waits until the player has closed the replay of the duel, then replays the battle. If the duel has no record, its
// replay closes without a notification. `tick` handles that case.
class BattleAfterDuel : public CCNode {
public:
    static constexpr const char* DuelClosed = "CChallengeBattleSence::menuCloseCallback";

    BattleAfterDuel(std::string host, std::string reportId) : m_host(std::move(host)), m_reportId(std::move(reportId)) {
        Notifications::shared().add(this, DuelClosed, {this, &BattleAfterDuel::play});
        schedule(&BattleAfterDuel::tick);
    }
    // The subscription holds a callback into this node, so it must end before the node is gone.
    ~BattleAfterDuel() override { Notifications::shared().removeAll(this); }

private:
    // `replay` opens the duel in the same call that adds this node, so no tick can fall in between
    // and start the battle too early.
    void tick(float) {
        if (!CChallengeBattleSence::challengeBattleLayer) play();
    }
    // Both the notification and `tick` lead here. The node is removed last, because `playBattle`
    // still reads its members, and the removal keeps the battle from starting a second time.
    void play(CCObject* = nullptr) {
        playBattle(m_host, m_reportId);
        removeFromParent();
    }
    const std::string m_host, m_reportId;
};

void Arena::replay(CCNode* screen, uint64_t duelReportId, uint64_t battleReportId, const std::string& result) {
    replay(screen, reportHost(), CCDataUitls::convertReportIdToStr(duelReportId),
           CCDataUitls::convertReportIdToStr(battleReportId), result);
}
void Arena::replay(CCNode* screen, const std::string& host, const std::string& duel, const std::string& battle,
                   const std::string& result) {
    // An earlier battle may still be waiting until the replay of its duel closes, maybe on another screen. Cancel it.
    static Weak<BattleAfterDuel> next;
    // The reference is weak, so it doesn't keep a node alive that has done its work or has gone
    // with its screen.
    discard(next);
    G::s_athleticsReportIdMap[battle] = duel;
    next = make<BattleAfterDuel>(host, battle);
    // From here on the screen owns the node. It is in place before the duel opens, so it can't
    // miss the closing.
    screen->addChild(next.get());
    playDuel(host, duel, result, BattleAfterDuel::DuelClosed);
}
