// The days of the game begin at four in the morning, on the server's clock.
#pragma once
#include "app/CCDataUitls.h"

// A number that no other day has, for a time in seconds since 1970.
inline int gameDay(int64_t time) {
    constexpr int dawn = 4 * 3600, wholeDay = 24 * 3600;
    tm date = CCDataUitls::localDate(time);
    return int((timegm(&date) - dawn) / wholeDay);  // by what clocks show: in some nights they jump
}
