// Horses. Each belongs to a bloodline, whose entries are its levels.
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
int getHorseIdentByBlood(int blood);  // the player's horse of that bloodline, or its first entry
int getHorseAllLevelByBlood(int blood);
// Attack and defence by leadership, by intellect and by strength.
std::array<int, 6> getHorseAttrs(CCXMLData horse, int stars);
CCXMLData getHorseBloodCfgByIdent(int bloodId);
int getHorseCountBloodCfg();                  // how many bloodlines are shown
int getHorseTrainingPaymentByNum(int count);  // beyond the table the last price stays
std::string getHorseQuality(int quality, const std::string& attribute);
std::string getHorseGrowth(int growth);

const Protocol::HorseInfo* getHorseInfoByIdent(int horseId);  // null where the player does not have it
bool isHaveHorse(int horseId);
int getTrainNumByVIPLevel(int vipLevel);
// Adds up what all horses of the player give, in GlobelValue's s_horseSumAttrs and s_horseSumEffect.
void setHorseEffectValue();
}  // namespace CCDataTools
