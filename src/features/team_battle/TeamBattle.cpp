/*
 * Reads the reward tiers from the JSON text of the event's details, anew on each call of
 * rewardTiers or rewardOf, and starts the replays of fights.
 */
#include "features/team_battle/TeamBattle.h"

#include "engine/Json.h"
#include "net/messages/activities.h"
#include "scenes/battle/ReportLink.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"
#include "state/server.h"

// The server sends { "last rank of a range": [extra reward for the leader, reward for each member], … }.
std::vector<TeamBattle::RewardTier> TeamBattle::rewardTiers() {
    const Json::Value table = readJson(G::s_crossServerCorpsInfoStu.text.str());
    std::vector<RewardTier> tiers;
    if (!table.isObject()) return tiers;
    for (const std::string& name : table.getMemberNames()) {
        // A tier whose entry isn't an array is kept with amounts of 0, so the next range still
        // begins after it.
        const auto amount = [&shares = table[name]](int share, const char* type) {
            return shares.isArray() ? jsonNumber(jsonField(shares[share], type)) : 0;
        };
        tiers.push_back({1, atoi(name.c_str()), amount(1, "33"), amount(1, "37"), amount(0, "33"), amount(0, "37")});
    }
    // The text holds only the last rank of each range, and its names are ordered as strings, with
    // "10" before "3". Sorted by number, the names 1, 3 and 10 become the ranks 1 to 1, 2 to 3 and
    // 4 to 10.
    std::ranges::sort(tiers, {}, &RewardTier::rankTo);
    for (size_t i = 1; i < tiers.size(); ++i) tiers[i].rankFrom = tiers[i - 1].rankTo + 1;
    return tiers;
}

TeamBattle::RewardTier TeamBattle::rewardOf(int32_t rank) {
    for (const RewardTier& tier : rewardTiers())
        if (tier.rankFrom <= rank && rank <= tier.rankTo) return tier;
    return {};
}

void TeamBattle::replay(uint64_t reportId, bool isGroupBattle) {
    ReportLink report(CCDataUitls::convertReportIdToStr(reportId));
    report.host = G::gameServerCorpsBattleAddress;
    report.play(isGroupBattle ? ReportKind::NewerGroupBattle : ReportKind::Duel);
}
