#pragma once
#include "net/BattleRecords.h"
#include "net/messages/battles.h"

namespace GlobelValue {

inline std::string reportId;  // id of the recorded battle to download next; set it with `chooseReport`
// Downloaded record of the last battle that was neither a group battle nor a duel. Like the next three, it can be null.
inline std::shared_ptr<PersonalBattleData> data;
inline std::shared_ptr<GroupBattleData> groupBattleData;        // record of the last group battle, in the older format
inline std::shared_ptr<GroupBattleDataNew> groupBattleDataNew;  // record of the last group battle, in the newer format
inline std::shared_ptr<ChallengeBattle> challengeBattle;        // record of the last duel of two generals
inline Protocol::Packet_S2C_BattleRes s_battleRes;  // the last battle: its report, and when the player can fight again
// Speed at which the next replay begins: `CCPersonerBattleLayer::Slow` or `Fast`; 0 means `Fast`.
inline float timeCoff = 0;
inline bool s_isShare = false;   // true if the player may share his battles on a social network
inline bool isSeeReport = true;  // true if the player wants to watch his battles, false if he only wants the results

}  // namespace GlobelValue
