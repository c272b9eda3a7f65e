// Types of rewards and costs, how they are multiplied, and how much the player has of them.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"
#include "state/Reward.h"

namespace CCDataTools {
CCXMLData getRewardInfo(int type);  // name, picture and colour of an amount like silver
std::string getRewardInfoName(int type);
std::string counted(int64_t amount, const std::string& name);  // "500 Silver", but a Chinese name gets no blank
std::vector<CCXMLData> getDropRates();
// True if the type has a picture. `Reward::read` multiplies only the amounts of such types by the level of the main
// building.
bool getRewardCanXLvl(int type);
int getRewardCanXLvlExt(const std::string& type, const std::string& count);

// Adds up equal rewards. A thing like "6x1001x2" has a type, an id and a count. An amount like "3x1x100" has a type, a
// flag and a count; the flag may be missing. If the flag isn't 0, the count is multiplied by the level of the main
// building.
std::vector<std::string> spliteRepeatReward(const std::vector<std::string>& rewards);
// True if the daily recharge can multiply a reward of this type by the level of the main building.
bool isNeedMultiply(int rewardType);
int getBuildRewardValue(int rewardType, int value);  // doubles the value while an event doubles this type

int64_t stockOf(int costType, int itemId);  // how much of this type the player has; -1 for some types, like crystals
// Returns "" if the player has enough, otherwise the type's name, like "Gold". If the type has no name, it returns the
// type's number.
std::string getCostInfoEnough(int costType, int amount, int itemId);
// The amount that the player has of silver, gold, merit, prestige or food; 0 for other types.
uint32_t getCostValueByCostType(int costType);
// How much the player has of a material like wine; -1 for other types.
int64_t getEpiphanyMaterialNumById(int materialId);
int CalCityDevelopMoney(int kind);  // price of developing a city, in silver (kind 0) or gold (kind 1)

// Items that are paid for with purple jade, orange jade, or the score of city battles.
std::vector<CCXMLData> getPurpleCostItems();
std::vector<CCXMLData> getOrangeCostItems();
std::vector<CCXMLData> getCityWarCostItems();
// Goods that the player can buy with his score: items (type 1), resources (2), etchings (3), gifts for beauties (4).
std::vector<CCXMLData> getCityBattleExItems(int type);
}  // namespace CCDataTools
