// Children: what they learn, who teaches them, and what wakes in them.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getHobbyById(int hobbyId);
std::string getTemperaById(int type);
CCXMLData getChildTrainById(int id);
std::string getEffectNameById(int effectType);
std::string getIncreaseByValue(float growth);  // the grade of a growth
std::string getBaseByValue(int value);         // and of an attribute

// Skills belong to one of 16 training series, and four of these to each of the main series: strategy, body, attack and
// mind. Awakened skills belong to a main series.
CCXMLData getSeriesNameById(int seriesId);
std::string getDetailSeriesNameById(int detailId);
std::vector<CCXMLData> getDetailSeriesById(int seriesId);          // the training series of a main one
std::vector<std::string> getDetailSeriesVectorById(int detailId);  // what is said before and after the training
std::vector<CCXMLData> getTrainSkill(int countryId, int detailId);
int getTranTypeById(int countryId, int skillId);  // a skill's main series, or 0
bool checkSkillTypeById(int skillId, int countryId);
bool checkPhysicsSkillTypeById(int skillId, int countryId);
bool checkAttackSkillTypeById(int skillId, int countryId);
bool checkMentalSkillTypeById(int skillId, int countryId);

CCXMLData getChildAwakeSkillInfoBySkillId(int skillId);
CCXMLData getAwakenInfoById(int awakenId);
CCXMLData getInheritInfoBySkillId(int skillId);
CCXMLData getSpecialEvtInfoById(int eventId);
CCXMLData getEventInfo(int eventType);
CCXMLData getEventRewardInfo(int eventType);
std::vector<CCXMLData> getEventHitInfo();
// What may follow the events that have happened, so that the chain brings a reward.
std::vector<int> getEventIds(const std::vector<int>& events);
}  // namespace CCDataTools
