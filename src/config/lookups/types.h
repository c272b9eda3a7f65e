// The small lists of the game: qualities and grades with their colours, kinds of soldiers, effects, limits, prices.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::string getQualityColor(int quality);  // of items and generals
CCXMLData getQualityTypeInfo(int quality);
std::string getIncreaseValueColor(float growth);  // of the growth of an attribute
std::string getBaseValueColor(int value);         // of an attribute

CCXMLData getSoldierType(int type);
CCXMLData getRecoveryQuotiety(float ratio);  // the grade that a coefficient of soldiers reaches
CCXMLData getAttackQuotiety(float ratio);
CCXMLData getOccupationInfo(int occupation);
CCXMLData getEffectType(int type);
std::vector<CCXMLData> getCallBuffInfo();
CCXMLData getBuffInfo(int type);
CCXMLData getTaskType(int type);
CCXMLData getTeamType(int type);
CCXMLData getPositionTypeXml(int position);             // in a legion
int getCropsMemberPositionId(const std::string& name);  // -1 where there is no such position

CCXMLData GetCDGoldInfo(int cdType);  // what ending a wait costs
int GetMaxLimitBase(int limitId);     // -1 where nothing is known
// How hard and how long generals train. High VIP levels have the best of it free of charge.
CCXMLData getTrainTypeInfo(int intensity);
CCXMLData getTrainTimeTypeInfo(int timeType);
}  // namespace CCDataTools
