// Horses. The table has several horses for each bloodline, one for each level.
#pragma once
#include <array>
#include <string>

#include "config/CCXMLData.h"

namespace Protocol {
struct HorseInfo;
}

namespace CCDataTools {
CCXMLData getHorseCfgByIdent(int horseId);
int getHorseBloodByIdent(int horseId);
int getHorseIdentByBlood(int blood);  // the player's horse of this bloodline, otherwise the first one in the table
int getHorseAllLevelByBlood(int blood);
// Returns attack and defence for leadership, then for intellect, then for strength.
std::array<int, 6> getHorseAttrs(CCXMLData horse, int stars);
CCXMLData getHorseBloodCfgByIdent(int bloodId);
int getHorseCountBloodCfg();                  // the number of visible bloodlines
int getHorseTrainingPaymentByNum(int count);  // price of the day's `count`-th training boost (rush or inspiration)
std::string getHorseQuality(int quality, const std::string& attribute);
std::string getHorseGrowth(int growth);

const Protocol::HorseInfo* getHorseInfoByIdent(int horseId);  // null if the player doesn't have this horse
bool isHaveHorse(int horseId);
int getTrainNumByVIPLevel(int vipLevel);
// Adds up the bonuses of all the player's horses, and stores the sums in G::s_horseSumAttrs and G::s_horseSumEffect.
void setHorseEffectValue();
}  // namespace CCDataTools
