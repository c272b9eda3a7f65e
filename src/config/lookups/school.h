// The player's children: their lessons, skills and awakening.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getHobbyById(int hobbyId);
std::string getTemperaById(int type);
CCXMLData getChildTrainById(int id);
std::string getEffectNameById(int effectType);
std::string getIncreaseByValue(float growth);  // the grade of a growth value
std::string getBaseByValue(int value);         // the grade of an attribute value

// Each of the four main series (strategy, body, attack, mind) consists of four training series, which teach skills. In
// the table of awakened skills, "seriesId" is a main series.
CCXMLData getSeriesNameById(int seriesId);
std::string getDetailSeriesNameById(int detailId);
std::vector<CCXMLData> getDetailSeriesById(int seriesId);          // the training series that belong to a main series
std::vector<std::string> getDetailSeriesVectorById(int detailId);  // the texts before and after the training
std::vector<CCXMLData> getTrainSkill(int countryId, int detailId);
// Returns the main series of a skill: 1 for strategy, 2 for body, 3 for attack, 4 for mind. 0 if the skill is unknown.
int getTranTypeById(int countryId, int skillId);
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
// Certain sequences of events bring a reward. Returns the events that can follow `events` in such a sequence.
std::vector<int> getEventIds(const std::vector<int>& events);
}  // namespace CCDataTools
