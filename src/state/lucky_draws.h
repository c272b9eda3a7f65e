// The lucky draws. The special battle also uses some of these variables.
#pragma once
#include <string>
#include <vector>

#include "config/Reward.h"
#include "net/messages/lucky_draws.h"

namespace GlobelValue {

inline uint8_t s_showOpenBoxReward = 0;  // unused
inline int32_t costgolden = 0;           // price of the first draw in gold
inline int32_t costgoldenincrease = 0;   // gold by which each further draw is more expensive
inline int32_t costlimit = 0;            // highest price of a draw in gold
inline bool s_isAutoOpenBox = false;     // true while the player's draws of `LucyDialDialog` run automatically
// True while special battles, or the draws of `SevenSpinWinDialog` or `NewSevenSpinWinDialog`, run automatically.
inline bool s_isAutoOpenSevenBox = false;
inline uint32_t s_autoOpenEvent = 0;   // the event whose draws or special battles run automatically
inline bool s_isInLucyDialog = false;  // true while the dialog of a lucky draw is open
inline int64_t spinEndTime = 0;        // server time at which the lucky draw or special battle ends
// Extra rewards for players who have spent enough gold; each row begins with its id and the amount of gold.
inline std::vector<std::vector<std::string>> spinExpendNum;
// Extra rewards for players who have bought enough gold; each row begins with its id and the amount of gold.
inline std::vector<std::vector<std::string>> spinPayNum;
// Rewards in the slots of `LucyDialDialog`; each row has a type and a value.
inline std::vector<std::vector<std::string>> spinReward;
inline int64_t spinStartTime = 0;  // server time at which the lucky draw or special battle begins
// True after the dialog has shown how the player chooses his rewards.
inline bool g_sevenSpinWinHaveShowExplain = false;
// The reward that the player has won last in a seven-day draw or special battle.
inline Protocol::Packet_S2C_ActivityRotaryDrawThird g_activityRotaryDrawThird;
// The slot that the player has won last in `LucyDialDialog`.
inline Protocol::Packet_S2C_ActivityRotaryDraw spinRotaryDraw;
// True if the player can claim an extra reward for the gold that he has spent or bought.
inline bool isHaveRewardSpinBox = false;
inline int32_t s_autoOpenBoxTimes = 0;            // number of automatic draws that are left
inline std::vector<Reward> saveReword;            // the rewards in the slots of `LucyDialDialog` or the special battle
inline std::vector<Reward> spinRewardTextVector;  // the rewards from draws and special battles since the login
inline int32_t spinWinRotate = 0;  // angle of the wheel's pointer in degrees, at the slot that the player has won last
// The extra rewards of each draw in `NewSevenSpinWinDialog`, or of each special battle.
inline std::vector<Reward> s_getRewardExt;
inline std::vector<std::vector<Reward>> s_sevenSpinReward;  // the rewards that the player can choose for each slot

}  // namespace GlobelValue
