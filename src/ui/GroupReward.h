// What the player has won in a battle of groups.
#pragma once
#include <string>

struct BattleReward;
struct GroupBattleData;
struct GroupBattleDataNew;

// A team is called after its player, and may have more after a comma.
inline std::string playerOfTeam(const std::string& team) { return team.substr(0, team.find(',')); }

// Null where none is his.
const BattleReward* ownReward(const GroupBattleData& battle);
const BattleReward* ownReward(const GroupBattleDataNew& battle);
// All of it but the item.
std::string rewardLine(const BattleReward& reward);
