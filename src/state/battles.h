#pragma once
#include "net/BattleRecords.h"
#include "net/messages/battles.h"

namespace GlobelValue {

inline std::string reportId;  // id of the recorded battle to download next; set it with `chooseReport`
// Downloaded records of battles. Each pointer can be null.
inline std::shared_ptr<PersonalBattleData> data;
inline std::shared_ptr<GroupBattleData> groupBattleData;
inline std::shared_ptr<GroupBattleDataNew> groupBattleDataNew;
inline std::shared_ptr<ChallengeBattle> challengeBattle;
inline Protocol::Packet_S2C_BattleRes s_battleRes;
// Speed at which the next replay begins: `CCPersonerBattleLayer::Slow` or `Fast`; 0 means `Fast`.
inline float timeCoff = 0;
inline bool s_isShare = false;
inline bool isSeeReport = true;

}  // namespace GlobelValue
