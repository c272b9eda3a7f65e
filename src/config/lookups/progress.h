// How a player gets on: ranks and offices with their pay, VIP levels, tasks, and the guide for newcomers.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
// The rank that so much prestige reaches, and the one after it.
CCXMLData getPrestigeInfo(int prestige);
CCXMLData getNextPrestigeInfo(int prestige);

// Offices of the nation. What they may do is a set of bits.
int getOfficerRight(int positionId);
std::string getOfficerColor(int positionId);
std::string getOfficerName(int positionId);
int getOfficerMaxSalary(int positionId);
int getOfficerSalary(int level);  // the achievement that a level of pay takes
int getMaxSalary(int level);
int getMaxSalary1(int achievement);

CCXMLData getVipConfig(int vipLevel);

std::vector<CCXMLData> getTaskInfoByTypeAndLevel(int level);  // the daily ones
std::vector<CCXMLData> getVitalityItems();
CCXMLData getActivity(int ident);
std::vector<CCXMLData> getDefaultSettings();

std::vector<CCXMLData> getNewBieGuides();
std::vector<std::string> getGroupsInfo(const std::string& name);  // the guides of a group
// The steps of a lesson, from 0, or one empty element behind the last lesson. Keeps the number of lessons in
// G::lessonSize.
std::vector<CCXMLData> getStepXmlInfo(const std::string& guideId, int lesson);
}  // namespace CCDataTools
