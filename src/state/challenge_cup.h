#pragma once
#include <map>
#include <optional>

#include "net/messages/challenge_cup.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_GetChallengeCupReward challengeCupKingReward;  // king's cup: the player's reward
inline std::map<std::string, int32_t> challengeKingPlayerPos;              // king's cup: places of the players, by name
inline std::map<std::string, int32_t> challengePlayerPos;  // challenge cup: places of the players, by name
inline Protocol::Packet_S2C_ChipMoney chipMoney;           // reply to a stake on a player: 0 if accepted
// The cup whose dialog the player has opened last: its round, and the player's part in it.
inline Protocol::Packet_S2C_EnterChallengeCup challengeCupInfo;
inline Protocol::Packet_S2C_GetChallengeCupReward challengeCupReward;  // challenge cup: the player's reward
// Challenge cup: the last fight of the player for one of the 64 places.
inline Protocol::Packet_S2C_DareChallenger challengeDareChallenger;
// King's cup: the last fight of the player for one of the 64 places.
inline Protocol::Packet_S2C_DareChallenger challengeDareKingChallenger;
inline Protocol::Packet_S2C_JoinChallengeCup challengeJoin;            // reply when the player joins a cup
inline Protocol::Packet_S2C_RequestTop64 challengeKingTop64;           // king's cup: the player's own place
inline Protocol::Packet_S2C_RequestTop64 challengeTop64;               // challenge cup: the player's own place
inline Protocol::ChallengeBattleInfo challengeBattles1;                // challenge cup: the final
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles16;  // challenge cup: fights of the last 32 players
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles2;   // challenge cup: fights of the last four players
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles32;  // challenge cup: fights of all 64 players
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles4;  // challenge cup: fights of the last eight players
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles8;  // challenge cup: fights of the last 16 players
// Challenge cup: time until each place can be challenged again, by place.
inline std::map<int32_t, CoolDown> challengeCdTime;
// Challenge cup: number of stakes that players have placed on each participant, by his name.
inline std::map<std::string, Protocol::ChipChallengeInfo> challengeChipPlayers;
// The cup's round in which stakes were settled last: 3 for the last eight players, 4 for four, 5 for two.
inline uint8_t challengeChipStat = 0;
inline CoolDown challengeDareTime;  // challenge cup: time until the player can challenge another place
inline Protocol::ChallengeBattleInfo challengeKingBattles1;                // king's cup: the final
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles16;  // king's cup: fights of the last 32 players
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles2;  // king's cup: fights of the last four players
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles32;  // king's cup: fights of all 64 players
// King's cup: fights of the last eight players.
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles4;
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles8;  // king's cup: fights of the last 16 players
// King's cup: time until each place can be challenged again, by place.
inline std::map<int32_t, CoolDown> challengeKingCdTime;
// King's cup: number of stakes that players have placed on each participant, by his name.
inline std::map<std::string, Protocol::ChipChallengeInfo> challengeKingChipPlayers;
inline uint8_t challengeKingChipStat = 0;  // unused
inline CoolDown challengeKingDareTime;     // king's cup: time until the player can challenge another place
// King's cup: the players by place; an entry is empty after its player has lost.
inline std::map<int32_t, std::optional<Protocol::ChallengerInfo>> challengeKingPlayers;
// Challenge cup: the players by place. An entry is empty after its player has lost.
inline std::map<int32_t, std::optional<Protocol::ChallengerInfo>> challengePlayers;
inline bool hasKingReport = false;  // true if the player has fought in a cup, and the dialog hasn't shown the fight yet
// True while the dialog loads the earlier fights of a cup. The game doesn't announce these.
inline bool isFirstInKingReport = false;
inline bool isOutChallenge = false;      // challenge cup: true if the player has lost a fight
inline bool isOutKingChallenge = false;  // king's cup: true if the player has lost a fight
inline int64_t kingreportId = 0;         // report of the player's last fight in a cup
inline uint8_t kingReportCup = 0;        // the type of the cup in which the fight `kingreportId` took place
inline uint8_t nativeCupBattle = 0;      // challenge cup: one bit for each round whose fights are loaded
inline uint8_t nativeKingCupBattle = 0;  // king's cup: one bit for each round whose fights are loaded
inline uint8_t challengeDarePos = 0xFF;  // challenge cup: the place that the player has challenged last; 0xFF for none
inline uint8_t challengeKingDarePos = 0xFF;  // king's cup: the place that the player has challenged last; 0xFF for none
// `state` is 1 if the game places the player's stakes by itself.
inline Protocol::Packet_S2C_AutoChipMoneyState g_autoChipMoneyState;
inline uint8_t kingReportType = 0xFF;  // unused
inline bool s_isChallenge = false;     // true from the registration for the challenge cup until its end
inline bool s_isKingFight = false;     // true from the registration for the king's cup until its end

}  // namespace GlobelValue
