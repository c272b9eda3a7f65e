// The seconds that are left of a wait, in hours, minutes and seconds.
#pragma once
#include "app/CCDataUitls.h"

// Empty once it is over.
inline std::string countdownText(int64_t left) { return left > 0 ? CCDataUitls::getTimeHourStr(int32_t(left)) : ""; }
// The label is hidden once it is over.
inline void showCountdown(auto* label, int64_t left) {
    label->setVisible(left > 0);
    if (left > 0) label->setString(countdownText(left));
}
