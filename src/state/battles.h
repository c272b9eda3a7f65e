#pragma once
#include "net/BattleRecords.h"
#include "net/messages/battles.h"

namespace GlobelValue {

inline std::string reportId;                      // of the report to show: `chooseReport` sets it
inline std::shared_ptr<PersonalBattleData> data;  // the last downloaded record of each kind
inline std::shared_ptr<GroupBattleData> groupBattleData;
inline std::shared_ptr<GroupBattleDataNew> groupBattleDataNew;
inline std::shared_ptr<ChallengeBattle> challengeBattle;
inline Protocol::Packet_S2C_BattleRes s_battleRes;
inline float timeCoff = 0;  // the battle viewer's playback speed factor
inline bool s_isShare = false;
inline bool isSeeReport = true;

}  // namespace GlobelValue
