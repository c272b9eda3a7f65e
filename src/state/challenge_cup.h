#pragma once
#include <map>
#include <optional>

#include "net/messages/challenge_cup.h"

namespace GlobelValue {

// King's cup: the reward that the player has claimed last.
inline Protocol::Packet_S2C_GetChallengeCupReward challengeCupKingReward;
// King's cup: number of each participant's starting place, 0 to 63, by his name.
inline std::map<std::string, int32_t> challengeKingPlayerPos;
// Challenge cup: number of each participant's starting place, 0 to 63, by his name.
inline std::map<std::string, int32_t> challengePlayerPos;
// Reply when the player bets on a participant of a cup: 0 in `result` if accepted.
inline Protocol::Packet_S2C_ChipMoney chipMoney;
// The cup whose dialog the player has opened last: its round, whether he takes part, how far he has got, and on whom he
// has bet.
inline Protocol::Packet_S2C_EnterChallengeCup challengeCupInfo;
// Challenge cup: the reward that the player has claimed last.
inline Protocol::Packet_S2C_GetChallengeCupReward challengeCupReward;
// Challenge cup: the last fight of the player for a starting place, and whether he won.
inline Protocol::Packet_S2C_DareChallenger challengeDareChallenger;
// King's cup: the last fight of the player for a starting place, and whether he won.
inline Protocol::Packet_S2C_DareChallenger challengeDareKingChallenger;
// Reply when the player joins a cup: 0 in `result` if accepted.
inline Protocol::Packet_S2C_JoinChallengeCup challengeJoin;
// King's cup: number of the player's own starting place, 0 to 63. 255 if he has none.
inline Protocol::Packet_S2C_RequestTop64 challengeKingTop64;
// Challenge cup: number of the player's own starting place, 0 to 63. 255 if he has none.
inline Protocol::Packet_S2C_RequestTop64 challengeTop64;
inline Protocol::ChallengeBattleInfo challengeBattles1;  // challenge cup: the final
// Challenge cup: the fights between the 32 players of the second round.
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles16;
// Challenge cup: the fights between the four players of the semi-final.
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles2;
// Challenge cup: the fights between the 64 players of the first round.
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles32;
// Challenge cup: the fights between the eight players of the fourth round.
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles4;
// Challenge cup: the fights between the 16 players of the third round.
inline std::vector<Protocol::ChallengeBattleInfo> challengeBattles8;
// Challenge cup: players fight for the 64 starting places. This is how long nobody can challenge the holder of a place,
// by the place's number from 0.
inline std::map<int32_t, CoolDown> challengeCdTime;
// Challenge cup: how many bets there are on each participant, by his name.
inline std::map<std::string, Protocol::ChipChallengeInfo> challengeChipPlayers;
// The round of a cup in which the player's bet was decided last: 3 with eight players left, 4 with four, 5 with two.
inline uint8_t challengeChipStat = 0;
// Challenge cup: how long the player must wait before he can fight for a starting place again.
inline CoolDown challengeDareTime;
inline Protocol::ChallengeBattleInfo challengeKingBattles1;  // king's cup: the final
// King's cup: the fights between the 32 players of the second round.
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles16;
// King's cup: the fights between the four players of the semi-final.
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles2;
// King's cup: the fights between the 64 players of the first round.
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles32;
// King's cup: the fights between the eight players of the fourth round.
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles4;
// King's cup: the fights between the 16 players of the third round.
inline std::vector<Protocol::ChallengeBattleInfo> challengeKingBattles8;
// King's cup: players fight for the 64 starting places. This is how long nobody can challenge the holder of a place, by
// the place's number from 0.
inline std::map<int32_t, CoolDown> challengeKingCdTime;
// King's cup: how many bets there are on each participant, by his name.
inline std::map<std::string, Protocol::ChipChallengeInfo> challengeKingChipPlayers;
inline uint8_t challengeKingChipStat = 0;  // unused
// King's cup: how long the player must wait before he can fight for a starting place again.
inline CoolDown challengeKingDareTime;
// King's cup: who has each of the 64 starting places, by the place's number from 0. An entry is empty after its player
// has lost.
inline std::map<int32_t, std::optional<Protocol::ChallengerInfo>> challengeKingPlayers;
// Challenge cup: who has each of the 64 starting places, by the place's number from 0. An entry is empty after its
// player has lost.
inline std::map<int32_t, std::optional<Protocol::ChallengerInfo>> challengePlayers;
// True if the player has fought in a cup, and the cup's dialog must still replay the fight.
inline bool hasKingReport = false;
// True while the dialog of a cup loads the earlier fights. The game doesn't announce these as news.
inline bool isFirstInKingReport = false;
inline bool isOutChallenge = false;      // challenge cup: true if the player has lost a fight
inline bool isOutKingChallenge = false;  // king's cup: true if the player has lost a fight
inline int64_t kingreportId = 0;         // id of the report of the player's last fight in a cup
// The cup in which the player has fought last: 0 for the challenge cup, 1 for the king's cup.
inline uint8_t kingReportCup = 0;
// Challenge cup: the rounds whose fights the game has loaded, with one bit for each round.
inline uint8_t nativeCupBattle = 0;
// King's cup: the rounds whose fights the game has loaded, with one bit for each round.
inline uint8_t nativeKingCupBattle = 0;
// Challenge cup: number of the starting place for which the player has fought last, 0 to 63. 0xFF for none.
inline uint8_t challengeDarePos = 0xFF;
// King's cup: number of the starting place for which the player has fought last, 0 to 63. 0xFF for none.
inline uint8_t challengeKingDarePos = 0xFF;
// `state` is 1 if the server places bets for the player in each cup.
inline Protocol::Packet_S2C_AutoChipMoneyState g_autoChipMoneyState;
inline uint8_t kingReportType = 0xFF;  // never read
inline bool s_isChallenge = false;     // true from the registration for the challenge cup until its end
inline bool s_isKingFight = false;     // true from the registration for the king's cup until its end

}  // namespace GlobelValue
