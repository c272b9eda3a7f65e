// Shows the time until something ends, in hours, minutes and seconds.
#pragma once
#include "state/CCDataUitls.h"

// Returns "" when the time is over.
inline std::string countdownText(int64_t left) { return left > 0 ? CCDataUitls::getTimeHourStr(int32_t(left)) : ""; }
// Hides the label when the time is over.
inline void showCountdown(auto* label, int64_t left) {
    label->setVisible(left > 0);
    if (left > 0) label->setString(countdownText(left));
}
