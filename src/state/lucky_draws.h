// The lucky draws: the dial, the wheel and the lucky box.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace GlobelValue {

inline uint8_t s_showOpenBoxReward = 0;
inline int32_t costgolden = 0;
inline int32_t costgoldenincrease = 0;
inline int32_t costlimit = 0;
inline bool s_isAutoOpenBox = false;
inline bool s_isAutoOpenSevenBox = false;
inline uint32_t s_autoOpenEvent = 0;  // the event whose boxes are opened automatically
inline bool s_isInLucyDialog = false;
inline int64_t spinEndTime = 0;
inline std::vector<std::vector<std::string>> spinExpendNum;
inline std::vector<std::vector<std::string>> spinPayNum;
inline std::vector<std::vector<std::string>> spinReward;
inline int64_t spinStartTime = 0;
inline bool g_sevenSpinWinHaveShowExplain = false;

}  // namespace GlobelValue
