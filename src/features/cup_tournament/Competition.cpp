/*
 * Holds the rules that the tournament's screens share: which tournament is shown, what stage it
 * has reached, what rounds are called, and what they pay or cost. `isAcrossServers` steers much of
 * it, such as the status, the server prefix of names and the host of a replay. Battle records are
 * loaded with `askForRecords`, and can be searched with `getReportIdBy` once the answer has
 * arrived. Rewards and costs are parsed from the configuration on each call.
 */
#include "features/cup_tournament/Competition.h"

#include "config/numberedKey.h"
#include "engine/Json.h"
#include "scenes/battle/ReportLink.h"
#include "state/CCDataUitls.h"
#include "state/cup_tournament.h"
#include "state/event_states.h"
#include "state/isPlayer.h"
#include "state/presentation.h"

namespace Competition {

bool isAcrossServers() {
    const auto& [own, across] = G::s_competitionStatus;
    // If neither tournament qualifies, the result is false, and `status` falls back to the entry
    // of the player's own server.
    return !(own.kind == 1 && own.state <= 1) && across.kind == 0 && across.state <= 1;
}
Protocol::Packet_S2C_CompetitionStatus& status() { return G::s_competitionStatus[isAcrossServers()]; }
int64_t now() {
    const bool isTold = G::s_competitionServerTime.serverTime;  // 0 until S_2_C_COMPETITION_SERVER_TIME has arrived
    return isTold ? Arrived::now() + G::s_competitionFixServerTimeDelta : CCDataUitls::serverTime();
}

Stage Stage::at(int64_t time, int64_t startTime, uint32_t signupNum, bool isLocal) {
    constexpr int64_t Hour = 3600, Day = 24 * Hour;
    const tm start = CCDataUitls::localDate(startTime);
    // The matches start at 17:00 on the day after the sign-up opens. All later times are offsets
    // from this moment.
    const int64_t first = CCDataUitls::getTimeStampByDay(start.tm_year, start.tm_mon, start.tm_mday + 1, 17, 0, 0);
    std::array<tm, 7> days{start};
    for (size_t day = 1; day < days.size(); ++day) days[day] = CCDataUitls::localDate(first + int64_t(day - 1) * Day);

    // The sign-up lasts a day, but ends at 17:00 at the latest. If it opens at 10:00, a wait of
    // seven hours follows. If it opens at 20:00, there is no wait, and stage 1 is skipped.
    if (time >= startTime && time < std::min(startTime + Day, first)) return {SignUp, 0, 0, first, days};
    if (time >= startTime && time < first) return {1, 1, 1, first, days};

    // The matches of a round follow each other at a fixed interval. The first one begins with the round.
    const auto during = [&](int number, int round, int64_t begins, int64_t interval) -> Stage {
        // Counts the matches that have begun. With an interval of 600, 700 seconds into a round
        // gives 2, so the countdown runs to match 3, at 1200 seconds.
        const int played = time < begins ? 0 : int((time - begins) / interval) + 1;
        return {number, played + 1, round, begins + played * interval, days};
    };
    // Finds the number of rounds that bring the field down to 128, at least one. 1000 players need
    // 3, because 128 * 8 = 1024. The 64-bit type keeps the shift from overflowing for large
    // numbers.
    int qualifying = 1;
    while ((uint64_t{128} << qualifying) < signupNum) ++qualifying;
    for (int round = 1; time >= first && round <= qualifying; ++round) {
        const int64_t begins = first + (round - 1) * Hour;
        // The time between two qualifying rounds already counts as the next round, with match 1
        // ahead.
        if (time < begins + 1200) return during(Qualifying, round, begins, 600);
    }

    struct Round {
        int64_t begins, lasts;
    };
    // Times are seconds after `first`. Keep both tables in order of time, because the loop takes
    // the first round that isn't over. They also need equal lengths, or the choice between them
    // would no longer be an array.
    const Round local[] = {{qualifying * Hour, 1200},
                           {(qualifying + 1) * Hour, 1200},
                           {Day, 1200},
                           {Day + Hour, 1200},
                           {Day + 2 * Hour, Hour},
                           {2 * Day, 2 * Hour},
                           {2 * Day + 3 * Hour, 2 * Hour}};
    const Round across[] = {{Day, 1200},         {Day + Hour, 1200},  {2 * Day, 1200},    {2 * Day + Hour, 1200},
                            {3 * Day, 2 * Hour}, {4 * Day, 4 * Hour}, {5 * Day, 4 * Hour}};
    int playing = 4;
    for (const Round& round : isLocal ? local : across) {
        const int64_t begins = first + round.begins;
        // Before a round begins, the stage is the odd number below it. The first entry has no such
        // stage, so 4 covers its wait as well.
        if (time < begins + round.lasts)
            return during(time < begins ? std::max(4, playing - 1) : playing, 1, begins,
                          round.lasts < Hour ? 600 : Hour);
        playing += 2;
    }
    return {Over, 1, 1, -1, days};
}
int Stage::roundInProgress(int roundCount) const {
    if (number == Qualifying) return round;
    // With 10 rounds, qualifying takes 1 to 3, stage 4 gives 4, stages 5 and 6 give 5, and stage
    // 16 gives 10. Before the qualifying rounds and after the final, the result is 11, one past
    // the last round.
    return number < Qualifying ? roundCount + 1 : roundCount - 8 + (number + 1) / 2;
}

uint8_t getProperLvlRangeType() {
    const int level = G::mainLevel();
    return level > 180 ? 2 : level > 150 ? 1 : 0;
}
// The last seven rounds get 1 to 7, and all earlier ones 0. With 10 rounds, round 3 gives 0, round
// 4 gives 1 and the final 7.
static int getCurrrentRoundConfigOrder(int round, int roundCount) { return std::max(0, round - (roundCount - 7)); }
std::string getCurrrentRoundName(int round, int roundCount) {
    const int order = getCurrrentRoundConfigOrder(round, roundCount);
    const std::string name = game_str(numberedKey("dialog.competition.text%d", 19 + order));
    // The qualifying rounds share one name, so their number is appended.
    return order == 0 && round > 0 ? name + game_str("dialog.competition.text58", round) : name;
}
bool isNeedShowServerId(const std::string& serverId) {
    return !serverId.empty() && isAcrossServers() && !isOwnServer(serverId);
}
std::string nameWithServer(const std::string& name, const std::string& serverId) {
    return isNeedShowServerId(serverId) ? "[" + serverId + "]" + name : name;
}

// Widen before multiplying, or a large value times the level could overflow an int.
int64_t Amount::total() const { return int64_t{value} * (perLevel ? G::mainLevel() : 1); }
static std::map<int, std::vector<Amount>> configured(const char* section) {
    const auto& text = G::s_competitionConfig.json;
    const Json::Value config = readJson({text.data(), text.size()});
    const Json::Value& rounds = jsonField(config, section);
    std::map<int, std::vector<Amount>> amounts;
    if (!rounds.isObject()) return amounts;
    for (const std::string& order : rounds.getMemberNames()) {
        if (!rounds[order].isArray()) continue;
        // An entry consists of type, value and level flag, such as "3x50x1". Entries without
        // exactly three numbers are skipped.
        for (const Json::Value& entry : rounds[order])
            if (const auto numbers = CCDataTools::splitNumbers(jsonText(entry), 'x'); numbers.size() == 3)
                amounts[std::atoi(order.c_str())].push_back({numbers[0], numbers[1], numbers[2]});
    }
    return amounts;
}
std::map<int, std::vector<Amount>> roundRewards() { return configured("roundReward"); }
std::vector<Amount> getCheerCost(int round, int roundCount) {
    // A round that isn't configured gives an empty list, and so an empty cost text.
    return configured("cheerCost")[getCurrrentRoundConfigOrder(round, roundCount)];
}
std::string cheerCostText(int round, int roundCount) {
    std::string text;
    for (const Amount& cost : getCheerCost(round, roundCount))
        text += (text.empty() ? "" : ",") + CCDataTools::getRewardIconPathAndNameAndCount(
                                                cost.type, cost.value, Reward::isThing(cost.type) ? 1 : cost.total())
                                                .caption();
    return text;
}

void askForRecords(uint8_t lvlRangeType) {
    G::s_competitionBattleRecords.clear();
    Competition::send(Protocol::Packet_C2S_CompetitionGetBattleRecord{lvlRangeType});
}
static bool isSameServer(const std::string& one, const std::string& other) {
    // The player's own server can have several ids, so two different ids may still match.
    return one == other || (isOwnServer(one) && isOwnServer(other));
}
uint64_t getReportIdBy(const std::string& serverId, const std::string& name, int round, int game) {
    for (const auto& part : G::s_competitionBattleRecords)
        for (const auto& fight : part.records) {
            // The player can be on either side of a fight. The name alone isn't enough, because
            // two servers may have players of the same name.
            const bool isHis = (fight.name1 == name && isSameServer(fight.serverId1, serverId)) ||
                               (fight.name2 == name && isSameServer(fight.serverId2, serverId));
            if (isHis && fight.round == round && fight.fightNo == game) return fight.reportNo;
        }
    return 0;
}
void replay(uint64_t reportId) { replayBattle(reportId, isAcrossServers() ? status().reportHost.str() : ""); }

CCNode* JoinSpriteFrame(const std::vector<int>& codes) {
    auto* row = make<CCNode>();
    float x = 0;
    for (int code : codes) {
        if (code >= 1 && code <= 10)
            x += addSpriteFrame(row, (code < 10 ? "d873_0" : "d873_") + to_str(code) + ".png", {x - 5, 0}, RightMiddle)
                     ->getContentSize()
                     .width;
        else if (code >= 11 && code <= 19)
            x += addSpriteFrame(row, "d898_" + to_str(code - 10) + ".png", {x, 0}, RightMiddle)->getContentSize().width;
        else
            x += 26;
    }
    // A plain node has no size of its own. Without this one, the anchor in the middle wouldn't
    // centre the row.
    row->setContentSize({x, 29});
    row->setAnchorPoint(Middle);
    return row;
}

}  // namespace Competition
