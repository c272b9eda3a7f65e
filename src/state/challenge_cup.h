#pragma once
#include <map>
#include <optional>

#include "net/messages/challenge_cup.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_GetChallengeCupReward challengeCupKingReward;
inline std::map<std::string, int32_t> challengeKingPlayerPos;
inline std::map<std::string, int32_t> challengePlayerPos;
inline Protocol::Packet_S2C_ChipMoney chipMoney;
inline Protocol::Packet_S2C_EnterChallengeCup challengeCupInfo;
inline Protocol::Packet_S2C_GetChallengeCupReward challengeCupReward;
inline Protocol::Packet_S2C_DareChallenger challengeDareChallenger;
inline Protocol::Packet_S2C_DareChallenger challengeDareKingChallenger;
inline Protocol::Packet_S2C_JoinChallengeCup challengeJoin;
inline Protocol::Packet_S2C_RequestTop64 challengeKingTop64;
inline Protocol::Packet_S2C_RequestTop64 challengeTop64;
inline Protocol::ChallengeBattleInfo challengeBattles1;
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles16;
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles2;
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles32;
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles4;
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles8;
inline std::map<int32_t, SignedCoolDown> challengeCdTime;
inline std::map<std::string, Protocol::ChipChallengeInfo> challengeChipPlayers;
inline uint8_t challengeChipStat = 0;
inline SignedCoolDown challengeDareTime;
inline Protocol::ChallengeBattleInfo challengeKingBattles1;
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles16;
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles2;
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles32;
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles4;
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles8;
inline std::map<int32_t, SignedCoolDown> challengeKingCdTime;
inline std::map<std::string, Protocol::ChipChallengeInfo> challengeKingChipPlayers;
inline uint8_t challengeKingChipStat = 0;
inline SignedCoolDown challengeKingDareTime;
inline std::map<int32_t, std::optional<Protocol::ChallengerInfo>> challengeKingPlayers;
// The players by position. An entry is empty after its player has lost.
inline std::map<int32_t, std::optional<Protocol::ChallengerInfo>> challengePlayers;
inline bool hasKingReport = false;
inline bool isFirstInKingReport = false;
inline bool isOutChallenge = false;
inline bool isOutKingChallenge = false;
inline int64_t kingreportId = 0;
inline uint8_t kingReportCup = 0;  // the type of the cup in which the fight `kingreportId` took place
inline uint8_t nativeCupBattle = 0;
inline uint8_t nativeKingCupBattle = 0;
inline uint8_t challengeDarePos = 0xFF;
inline uint8_t challengeKingDarePos = 0xFF;
inline Protocol::Packet_S2C_AutoChipMoneyState g_autoChipMoneyState;
inline uint8_t kingReportType = 0xFF;
inline bool s_isChallenge = false;
inline bool s_isKingFight = false;

}  // namespace GlobelValue
