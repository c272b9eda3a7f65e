// What rewards and costs are, by their type and value, and how they are counted.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"
#include "config/Reward.h"

namespace CCDataTools {
CCXMLData getRewardInfo(int type);  // of an amount: its name, picture and colour
std::string getRewardInfoName(int type);
std::vector<CCXMLData> getDropRates();
// Of an amount that has a picture, what comes grows with the main building.
bool getRewardCanXLvl(int type);
int getRewardCanXLvlExt(const std::string& type, const std::string& count);

// Adds up what comes more than once. A reward is "type x id x count" for things, and for goods "type x flag x count" or
// "type x count", where a flag multiplies the count by the main building's level.
std::vector<std::string> spliteRepeatReward(const std::vector<std::string>& rewards);
bool isNeedMultiply(int rewardType);                 // do its amounts grow with the main building
int getBuildRewardValue(int rewardType, int value);  // doubled while an event says so

int64_t stockOf(int costType, int itemId);  // what the player has of it; -1 where that is not known
// Empty where the player has that much of it, else the name of what he lacks.
std::string getCostInfoEnough(int costType, int amount, int itemId);
uint32_t getCostValueByCostType(int costType);       // what the player has of it
int64_t getEpiphanyMaterialNumById(int materialId);  // the same of special materials; -1 for any other
int CalCityDevelopMoney(int kind);                   // the price of developing a city: 0 in silver, 1 in gold
}  // namespace CCDataTools
