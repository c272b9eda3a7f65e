#pragma once
#include "net/BattleRecords.h"
#include "net/messages/battles.h"

namespace GlobelValue {

inline std::string reportId;  // id of the report to show; set it with `chooseReport`
// The last download of each kind of recorded battle. Null if there is none.
inline std::shared_ptr<PersonalBattleData> data;
inline std::shared_ptr<GroupBattleData> groupBattleData;
inline std::shared_ptr<GroupBattleDataNew> groupBattleDataNew;
inline std::shared_ptr<ChallengeBattle> challengeBattle;
inline Protocol::Packet_S2C_BattleRes s_battleRes;
inline float timeCoff = 0;  // factor for the duration of a replay's animations; 0 before the first replay
inline bool s_isShare = false;
inline bool isSeeReport = true;

}  // namespace GlobelValue
