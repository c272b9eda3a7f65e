/*
 * Turns the JSON texts of events into rewards that the game can show, and works out levels and
 * amounts that depend on the player. The readers go through objects with `eachMember` and skip
 * entries of an unexpected shape instead of failing. `readLegionRewards` fills two globals, and
 * `reachedLegionLevel` later searches one of them, so its result is empty until rewards have been
 * read.
 */
#include "features/activities/Activities.h"

#include "app/DebugLog.h"
#include "net/messages/character.h"
#include "state/activities.h"
#include "state/events.h"
#include "state/legion.h"
#include "state/presentation.h"

namespace Activity {

RewardTable readTable(const std::string& text) {
    RewardTable table;
    eachMember(readJson(text), [&](int condition, const Json::Value& rewards) {
        // This creates the row even if no reward can be read, so the condition still appears in
        // the table, with an empty list.
        auto& row = table[condition];
        if (rewards.isInt()) row.push_back({0, rewards.asInt(), {}});
        if (!rewards.isArray()) return;
        for (const Json::Value& reward : rewards) {
            const auto parts = CCDataTools::mySplit(jsonText(reward), 'x');
            // "6x1201x2" gives type 6, value 1201 and count 2. "1x5000" leaves the count unset,
            // which differs from a count of 0.
            if (parts.size() < 2) continue;
            row.push_back({std::atoi(parts[0].c_str()), std::atoi(parts[1].c_str()), {}});
            if (parts.size() == 3) row.back().count = std::atoi(parts[2].c_str());
        }
    });
    return table;
}

void readLegionRewards(const std::string& text) {
    auto& levels = G::g_cropsRewardInfo;
    levels.clear();
    eachMember(readJson(text), [&](int level, const Json::Value& rows) {
        auto& kept = levels[level];
        if (!rows.isArray()) return;
        debugLog("value size:%d", int(rows.size()));
        for (const Json::Value& row : rows) {
            kept.emplace_back();
            eachMember(row, [&](int type, const Json::Value& n) { kept.back()[to_str(type)] = jsonNumber(n); });
        }
    });
    G::g_cropsRewardInfoQueue.clear();
    for (const auto& level : levels) G::g_cropsRewardInfoQueue.push_back(level.first);
}
std::optional<int> reachedLegionLevel() {
    // `loadCropsPersonInfo` may lack the legion's level if the player has joined the legion since his login. So the
    // level in the legion's record counts, too.
    const auto legion = G::cropsInfos.find(G::charInfo.legionId);
    const uint32_t known = legion == G::cropsInfos.end() ? 0 : legion->second.level;
    const int has = int(std::max(G::loadCropsPersonInfo.level, known));
    std::optional<int> reached;
    // The last match wins, so the queue has to be in ascending order. With levels 1, 3 and 5 and a
    // legion at level 4, the result is 3. Below the first level it stays empty.
    for (int level : G::g_cropsRewardInfoQueue)
        if (level <= has) reached = level;
    return reached;
}

// The cast comes before the multiplication, so that a large product doesn't overflow an `int`:
// 3000000 at level 1000 is 3000000000.
int64_t timesLevel(int amount) { return int64_t(amount) * G::mainLevel(); }

std::vector<Reward> readRewards(const Json::Value& byType, PairReader ofPair) {
    std::vector<Reward> rewards;
    eachMember(byType, [&](int type, const Json::Value& list) {
        if (!list.isArray()) return;
        for (const Json::Value& entry : list) {
            if (type == Reward::Item) {
                rewards.push_back(
                    CCDataTools::getRewardIconPathAndNameAndCount(type, jsonNumber(jsonField(entry, "id"))));
            } else if (entry.isArray()) {
                rewards.push_back(ofPair(type, numberAt(entry, 0), numberAt(entry, 1)));
            } else {
                // The list itself is one pair, like [500, 1]. It is read as a whole at its first
                // entry, and the `break` keeps the second number from adding the same reward
                // again. `0u` is needed because a plain 0 could also mean a null pointer to a
                // name.
                if (!list[0u].isArray()) rewards.push_back(ofPair(type, numberAt(list, 0), numberAt(list, 1)));
                break;
            }
        }
    });
    return rewards;
}

}  // namespace Activity
