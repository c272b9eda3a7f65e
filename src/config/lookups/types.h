// Short lists from Types.xml: qualities and grades with their colours, soldiers, effects, limits and prices.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::string getQualityColor(int quality);  // the colour of items and generals with this quality
CCXMLData getQualityTypeInfo(int quality);
std::string getIncreaseValueColor(float growth);  // the colour for the growth of an attribute
std::string getBaseValueColor(int value);         // the colour for the value of an attribute

CCXMLData getSoldierType(int type);
CCXMLData getRecoveryQuotiety(float ratio);  // the grade of a soldier's defence
CCXMLData getAttackQuotiety(float ratio);
CCXMLData getOccupationInfo(int occupation);
CCXMLData getEffectType(int type);
std::vector<CCXMLData> getCallBuffInfo();
CCXMLData getBuffInfo(int type);
CCXMLData getTaskType(int type);
CCXMLData getTeamType(int type);
CCXMLData getPositionTypeXml(int position);             // a position in a legion
int getCropsMemberPositionId(const std::string& name);  // -1 if there is no such position

CCXMLData GetCDGoldInfo(int cdType);  // "value" is how many minutes one gold takes off this cool-down
int GetMaxLimitBase(int limitId);     // -1 if there is no such limit
}  // namespace CCDataTools
