#pragma once
#include "net/BattleRecords.h"
#include "net/messages/battles.h"

namespace GlobelValue {

// Id of the battle record that the game downloads next. Set it with `chooseReport`.
inline std::string reportId;
// The downloaded record of a battle, for its replay. Null if there is none. Group battles and duels have variables of
// their own.
inline std::shared_ptr<PersonalBattleData> data;
// The downloaded record of a group battle in the older format. Null if there is none.
inline std::shared_ptr<GroupBattleData> groupBattleData;
// The downloaded record of a group battle in the newer format. Null if there is none.
inline std::shared_ptr<GroupBattleDataNew> groupBattleDataNew;
// The downloaded record of a duel between two generals. Null if there is none.
inline std::shared_ptr<ChallengeBattle> challengeBattle;
// The player's last battle: the id of its report, and how long he must wait before he can fight again.
inline Protocol::Packet_S2C_BattleRes s_battleRes;
// Speed at which the next replay of a battle begins: `CCPersonerBattleLayer::Slow` or `Fast`. 0 also means `Fast`.
inline float timeCoff = 0;
inline bool s_isShare = false;   // true if the player may share his battles on a social network
inline bool isSeeReport = true;  // true if the player wants to watch his battles, false if he only wants the results

}  // namespace GlobelValue
