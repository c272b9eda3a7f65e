// The lucky draws. The special battle also uses some of these variables.
#pragma once
#include <string>
#include <vector>

#include "config/Reward.h"
#include "net/messages/lucky_draws.h"

namespace GlobelValue {

inline uint8_t s_showOpenBoxReward = 0;
inline int32_t costgolden = 0;
inline int32_t costgoldenincrease = 0;
inline int32_t costlimit = 0;
inline bool s_isAutoOpenBox = false;
inline bool s_isAutoOpenSevenBox = false;
inline uint32_t s_autoOpenEvent = 0;  // the event to which `s_isAutoOpenBox` or `s_isAutoOpenSevenBox` belongs
inline bool s_isInLucyDialog = false;
inline int64_t spinEndTime = 0;
inline std::vector<std::vector<std::string>> spinExpendNum;
inline std::vector<std::vector<std::string>> spinPayNum;
inline std::vector<std::vector<std::string>> spinReward;
inline int64_t spinStartTime = 0;
inline bool g_sevenSpinWinHaveShowExplain = false;
inline Protocol::Packet_S2C_ActivityRotaryDrawThird g_activityRotaryDrawThird;
inline Protocol::Packet_S2C_ActivityRotaryDraw spinRotaryDraw;
inline bool isHaveRewardSpinBox = false;
inline int32_t s_autoOpenBoxTimes = 0;
inline std::vector<Reward> saveReword;            // the rewards in the slots of `LucyDialDialog` or the special battle
inline std::vector<Reward> spinRewardTextVector;  // the rewards from draws and special battles since the login
inline int32_t spinWinRotate = 0;
// The extra rewards of each draw in `NewSevenSpinWinDialog`, or of each special battle.
inline std::vector<Reward> s_getRewardExt;
inline std::vector<std::vector<Reward>> s_sevenSpinReward;  // the rewards that the player can choose for each slot

}  // namespace GlobelValue
