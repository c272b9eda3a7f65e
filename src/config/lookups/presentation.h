// How rewards and costs are shown: a type, a value and sometimes a count become picture, name and count.
#pragma once
#include "config/Reward.h"

namespace CCDataTools {
// Without a count: one of a thing, and as much of an amount as the value says.
Reward getRewardIconPathAndNameAndCount(int type, int value, std::optional<int64_t> count = {});
// For rewards of three numbers. Of an amount, a value of 1 means that it grows with the main building.
Reward getRewardIconPathAndNameAndCount1(int type, int value, int count);
// Knows generals, too, and what a famous person does.
Reward getRewardIconPathAndNameAndCount2(int type, int value);

// What the "multiplyLv" of a reward's row multiplies it by: 1 stands for the main building's level.
int64_t growthOfReward(const CCXMLData& reward);

// Rewards of the knight tower, where `kind` is 1 for an item, 2 for an etching, and anything else for an amount.
std::string getKnightTowerRewardImagePath(int type, int kind, int value);
std::string getKnightTowerRewardString(int type, int kind, int value);
std::string getTowerDropGood(int floor);  // the name of the first item that a floor of the tower drops
// The rewards of an event on the world map, "15Silver 20Wood", and those for gold.
std::vector<std::string> getScourgeRewardInfoById(int eventId);
}  // namespace CCDataTools
