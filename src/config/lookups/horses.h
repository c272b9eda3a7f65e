// Horses. The table has several horses for each bloodline, one for each level.
#pragma once
#include <array>
#include <string>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getHorseCfgByIdent(int horseId);
int getHorseBloodByIdent(int horseId);
int getHorseAllLevelByBlood(int blood);
// Returns attack and defence for leadership, then for intellect, then for strength.
std::array<int, 6> getHorseAttrs(CCXMLData horse, int stars);
CCXMLData getHorseBloodCfgByIdent(int bloodId);
int getHorseCountBloodCfg();                  // the number of visible bloodlines
int getHorseTrainingPaymentByNum(int count);  // price of the day's `count`-th training boost (rush or inspiration)
std::string getHorseQuality(int quality, const std::string& attribute);
std::string getHorseGrowth(int growth);

int getTrainNumByVIPLevel(int vipLevel);
}  // namespace CCDataTools
