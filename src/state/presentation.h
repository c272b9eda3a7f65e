// Converts rewards into what the screen shows: a picture, a name and a count.
#pragma once
#include "state/Reward.h"

namespace CCDataTools {
// If `value` is an id, `count` is 1 by default. If `value` is an amount, like that of silver, it is also the default of
// `count`.
Reward getRewardIconPathAndNameAndCount(int type, int value, std::optional<int64_t> count = {});
// Converts a reward that consists of three numbers. For a thing like an item, `value` is its id. For an amount like
// silver, `value` is 1 if `count` must be multiplied by the level of the main building.
Reward getRewardIconPathAndNameAndCount1(int type, int value, int count);
// Like getRewardIconPathAndNameAndCount(), but also finds generals, and sets `effect` for gifts to beauties.
Reward getRewardIconPathAndNameAndCount2(int type, int value);

// Returns the number by which the reward's amount is multiplied. The attribute "multiplyLv" contains this number, or 1
// for the level of the main building.
int64_t growthOfReward(const CCXMLData& reward);

// Rewards of the knight tower, where `kind` is 1 for an item, 2 for an etching, and anything else for an amount.
std::string getKnightTowerRewardImagePath(int type, int kind, int value);
std::string getKnightTowerRewardString(int type, int kind, int value);
std::string getTowerDropGood(int floor);  // the name of the first item that a floor of the trials tower drops
// Returns the rewards for defeating a scourge, which is a horde in the war for the world. The first text looks like
// "400Merit 20Feats". The second one has the rewards of a battle that costs gold.
std::vector<std::string> getScourgeRewardInfoById(int eventId);
std::vector<Reward> scourgeRewards(const CCXMLData& event);  // `event` can also be an event's child "GoldReward"
}  // namespace CCDataTools
