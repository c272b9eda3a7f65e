// Looks up ranks, offices, VIP levels, tasks, and the guides for newcomers.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
// The rank of a player with this prestige, and the next rank.
CCXMLData getPrestigeInfo(int prestige);
CCXMLData getNextPrestigeInfo(int prestige);

// Offices of the nation. `getOfficerRight` returns a set of bits, one for each right.
int getOfficerRight(int positionId);
std::string getOfficerColor(int positionId);
std::string getOfficerName(int positionId);
// `getOfficerMaxSalary` returns how many feats the highest salary of an office requires. It doesn't return the salary.
int getOfficerMaxSalary(int positionId);
int getOfficerSalary(int level);  // how many feats a salary level requires
int getMaxSalary(int level);
int getMaxSalary1(int achievement);

CCXMLData getVipConfig(int vipLevel);

std::vector<CCXMLData> getTaskInfoByTypeAndLevel(int level);  // the daily tasks that this level has unlocked
std::vector<CCXMLData> getVitalityItems();
CCXMLData getActivity(int ident);
std::vector<CCXMLData> getDefaultSettings();

std::vector<CCXMLData> getNewBieGuides();
std::vector<std::string> getGroupsInfo(const std::string& name);  // the guides in this group
}  // namespace CCDataTools
