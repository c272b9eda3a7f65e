#pragma once
#include <map>
#include <optional>

#include "net/messages/challenge_cup.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_GetChallengeCupReward challengeCupKingReward;
inline std::map<std::string, int32_t> challengeKingPlayerPos;
inline std::map<std::string, int32_t> challengePlayerPos;
extern Protocol::Packet_S2C_ChipMoney chipMoney;
extern Protocol::Packet_S2C_EnterChallengeCup challengeCupInfo;
extern Protocol::Packet_S2C_GetChallengeCupReward challengeCupReward;
extern Protocol::Packet_S2C_DareChallenger challengeDareChallenger;
extern Protocol::Packet_S2C_DareChallenger challengeDareKingChallenger;
extern Protocol::Packet_S2C_JoinChallengeCup challengeJoin;
extern Protocol::Packet_S2C_RequestTop64 challengeKingTop64;
extern Protocol::Packet_S2C_RequestTop64 challengeTop64;
extern Protocol::ChallengeBattleInfo challengeBattles1;
extern std::vector<Protocol::ChallengeBattleInfo> challengeBattles16;
extern std::vector<Protocol::ChallengeBattleInfo> challengeBattles2;
extern std::vector<Protocol::ChallengeBattleInfo> challengeBattles32;
extern std::vector<Protocol::ChallengeBattleInfo> challengeBattles4;
extern std::vector<Protocol::ChallengeBattleInfo> challengeBattles8;
inline std::map<int32_t, int32_t> challengeCdTime;
inline std::map<int32_t, int32_t> challengeCdTimeStamp;
extern std::map<std::string, Protocol::ChipChallengeInfo> challengeChipPlayers;
inline uint8_t challengeChipStat = 0;
inline int32_t challengeDareTime = 0;
inline int32_t challengeDareTimeStamp = 0;
extern Protocol::ChallengeBattleInfo challengeKingBattles1;
extern std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles16;
extern std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles2;
extern std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles32;
extern std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles4;
extern std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles8;
inline std::map<int32_t, int32_t> challengeKingCdTime;
inline std::map<int32_t, int32_t> challengeKingCdTimeStamp;
extern std::map<std::string, Protocol::ChipChallengeInfo> challengeKingChipPlayers;
inline uint8_t challengeKingChipStat = 0;
inline int32_t challengeKingDareTime = 0;
inline int32_t challengeKingDareTimeStamp = 0;
extern std::map<int32_t, std::optional<Protocol::ChallengerInfo>> challengeKingPlayers;
extern std::map<int32_t, std::optional<Protocol::ChallengerInfo>> challengePlayers;  // empty once he has lost
inline bool hasKingReport = false;
inline bool isFirstInKingReport = false;
inline bool isOutChallenge = false;
inline bool isOutKingChallenge = false;
inline int64_t kingreportId = 0;
inline uint8_t kingReportCup = 0;  // whose cup type that fight is of
inline uint8_t nativeCupBattle = 0;
inline uint8_t nativeKingCupBattle = 0;
inline uint8_t challengeDarePos = 0xFF;
inline uint8_t challengeKingDarePos = 0xFF;
extern Protocol::Packet_S2C_AutoChipMoneyState g_autoChipMoneyState;
inline uint8_t kingReportType = 0xFF;

}  // namespace GlobelValue
