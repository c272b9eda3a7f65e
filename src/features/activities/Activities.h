// Functions and types for events, for example to read their rewards.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Json.h"
#include "state/Activity.h"
#include "state/Reward.h"
#include "ui/Widgets.h"

// The two pages of the activity hub that don't belong to an `Activity::Type`. `Festival` has the same number as
// `Activity::RedEnvelopes`, so `G::eventOf` would return the wrong event for it.
namespace HubPage {

enum { Festival = 50, TotalRecharge = 9015 };

}  // namespace HubPage

namespace Activity {

struct RewardEntry {
    int type = 0, value = 0;
    std::optional<int> count;
};
// Maps each number that the player must reach (like a level, a rank or an amount) to the rewards for it.
using RewardTable = std::map<int, std::vector<RewardEntry>>;
// Reads a text like {"30": ["1x5000", "6x1201x2"]}. Each reward is written as TYPExVALUE or TYPExVALUExCOUNT. A plain
// number instead of the list is the value of a reward without a type.
RewardTable readTable(const std::string& text);
// Reads the rewards for each level of a legion into `g_cropsRewardInfo`, and these levels into
// `g_cropsRewardInfoQueue`.
void readLegionRewards(const std::string& text);
// The highest level in `g_cropsRewardInfoQueue` that the player's legion has reached.
std::optional<int> reachedLegionLevel();
// Call this function when the server has answered the player's draw of a festival gift. If the draw was accepted,
// the function lowers the number of gifts left, and returns a text that names the prize. Otherwise it returns nothing.
std::optional<std::string> openFestivalGift();
CCLabel* addFestivalValue(CCNode* panel, const char* key, CCPoint at);

int64_t timesLevel(int amount);
inline bool hasBit(uint32_t bits, int64_t place) { return place >= 0 && place < 32 && (bits >> place & 1); }

// Calls `use` for each member of an object like {"2": …, "10": …}, with its name as a number. The members are sorted by
// their names as texts, so "10" comes before "2".
void eachMember(const Json::Value& object, auto use) {
    if (!object.isObject()) return;
    for (const std::string& name : object.getMemberNames()) use(std::atoi(name.c_str()), object[name]);
}
// Returns 0 if the list has no entry at `place`.
inline int numberAt(const Json::Value& list, unsigned place) {
    return list.isArray() && place < list.size() ? jsonNumber(list[place]) : 0;
}
// Reads rewards from an object like {"6": [{"id": 16}], "1": [500, 1], "24": [[7, 3], [8, 1]]}. Its keys are reward
// types. Items (type 6) have an id. All other rewards have a pair of numbers, which `ofPair` interprets.
using PairReader = Reward (*)(int type, int first, int second);
std::vector<Reward> readRewards(const Json::Value& byType, PairReader ofPair);

}  // namespace Activity
