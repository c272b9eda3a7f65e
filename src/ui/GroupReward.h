// The player's reward from a group battle.
#pragma once
#include <string>

struct BattleReward;
struct GroupBattleData;
struct GroupBattleDataNew;

// The name of a team begins with the name of its player. More text may follow after a comma.
inline std::string playerOfTeam(const std::string& team) { return team.substr(0, team.find(',')); }

// Return null if the record contains no reward for the player's team.
const BattleReward* ownReward(const GroupBattleData& battle);
const BattleReward* ownReward(const GroupBattleDataNew& battle);
// Lists the amounts in the reward, like silver or merit, but not the item.
std::string rewardLine(const BattleReward& reward);
