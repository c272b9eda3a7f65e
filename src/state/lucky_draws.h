// The lucky draws. The special battle also uses some of these variables.
#pragma once
#include <string>
#include <vector>

#include "net/messages/lucky_draws.h"
#include "state/Reward.h"

namespace GlobelValue {

inline uint8_t s_showOpenBoxReward = 0;  // unused
// Price in gold of the first box for a lucky draw, or of the first order for a special battle.
inline int32_t costgolden = 0;
// Each further box for a lucky draw, or order for a special battle, costs this much more gold than the one before.
inline int32_t costgoldenincrease = 0;
// Boxes for lucky draws and orders for special battles get more expensive with each purchase. This is the highest price
// that the game asks, in gold.
inline int32_t costlimit = 0;
inline bool s_isAutoOpenBox = false;  // true while the lucky draws of `LucyDialDialog` run automatically
// True while the lucky draws of `SevenSpinWinDialog` or `NewSevenSpinWinDialog`, or special battles, run automatically.
inline bool s_isAutoOpenSevenBox = false;
// The event whose lucky draws or special battles run automatically, an `Activity::Type`.
inline uint32_t s_autoOpenEvent = 0;
inline bool s_isInLucyDialog = false;  // true while the dialog of a lucky draw is open
// Lucky draws and special battles are events. This is the server time at which the one that the player has opened last
// ends.
inline int64_t spinEndTime = 0;
// Chests in the lucky draw or special battle that the player has opened last. Each row describes one chest: the number
// of free boxes or battle orders in it, and then what the player needs to open it. This is the gold that he must have
// spent or bought, or the number of battles that he must have fought.
inline std::vector<std::vector<std::string>> spinExpendNum;
// Used only while the game reads the description of a lucky draw: chests for players who have bought enough gold. Each
// row contains the number of free boxes in the chest, and the gold. The dialog then moves the rows to `spinExpendNum`.
inline std::vector<std::vector<std::string>> spinPayNum;
// The rewards that the player can win in `LucyDialDialog`, as the server has sent them. Each row contains a reward's
// type, and its amount or id.
inline std::vector<std::vector<std::string>> spinReward;
// Lucky draws and special battles are events. This is the server time at which the one that the player has opened last
// begins.
inline int64_t spinStartTime = 0;
// True after the player has seen the hint that he can choose the rewards of a lucky draw himself.
inline bool g_sevenSpinWinHaveShowExplain = false;
// The reward that the player has won last in `SevenSpinWinDialog`, `NewSevenSpinWinDialog` or a special battle.
inline Protocol::Packet_S2C_ActivityRotaryDrawThird g_activityRotaryDrawThird;
// The player's last lucky draw in `LucyDialDialog`: the slot whose reward he has won.
inline Protocol::Packet_S2C_ActivityRotaryDraw spinRotaryDraw;
// True if the player can open a chest with free lucky draws or special battles.
inline bool isHaveRewardSpinBox = false;
inline int32_t s_autoOpenBoxTimes = 0;  // number of lucky draws or special battles that are still to run automatically
// The rewards that the player can win in `LucyDialDialog` or in a special battle, by slot.
inline std::vector<Reward> saveReword;
// All rewards that the player has won in lucky draws and special battles since the login.
inline std::vector<Reward> spinRewardTextVector;
// Angle in degrees at which the pointer of a lucky draw's wheel stops: at the slot that the player has won last.
inline int32_t spinWinRotate = 0;
// Fixed rewards that each draw in `NewSevenSpinWinDialog`, or each special battle, brings the player in addition.
inline std::vector<Reward> s_getRewardExt;
// In some lucky draws and in special battles, the player chooses himself which reward each slot holds. These are the
// rewards to choose from, by slot.
inline std::vector<std::vector<Reward>> s_sevenSpinReward;

}  // namespace GlobelValue
