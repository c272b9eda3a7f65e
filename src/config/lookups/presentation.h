// How rewards and costs are shown: a type, a value and sometimes a count become picture, name and count. For things the
// value is a number in their table, for amounts it is how much.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

class CCXMLData;

namespace CCDataTools {
// With `withKind` a fourth text follows: "1" for a thing, "0" for an amount.
std::vector<std::string> getRewardIconPathAndNameAndCount(int type, int value, bool withKind);
// For rewards of three numbers. Of an amount, a value of 1 means that it grows with the main building.
std::vector<std::string> getRewardIconPathAndNameAndCount1(int type, int value, int count);
// Knows generals, too. The fourth text is the effect of a famous person.
std::vector<std::string> getRewardIconPathAndNameAndCount2(int type, int value);

// What a row of a table rewards. How much that is: the "num" of a thing, and the "value" of an amount. A "multiplyLv"
// multiplies it, where 1 stands for the main building's level.
int64_t growthOfReward(const CCXMLData& reward);
int64_t amountOfReward(const CCXMLData& reward);
std::string getRewardCaption(const CCXMLData& reward);  // "Silver*500"

// Rewards of the knight tower, where `kind` is 1 for an item, 2 for an etching, and anything else for an amount.
std::string getKnightTowerRewardImagePath(int type, int kind, int value);
std::string getKnightTowerRewardString(int type, int kind, int value);
std::string getTowerDropGood(int floor);  // the name of the first item that a floor of the tower drops
// The rewards of an event on the world map, "15Silver 20Wood", and those for gold.
std::vector<std::string> getScourgeRewardInfoById(int eventId);
}  // namespace CCDataTools
