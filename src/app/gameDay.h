// A game day begins at four in the morning, local time.
#pragma once
#include "app/CCDataUitls.h"

// Returns the number of the game day to which a time belongs. `time` is in seconds since 1970.
inline int gameDay(int64_t time) {
    constexpr int dawn = 4 * 3600, wholeDay = 24 * 3600;
    tm date = CCDataUitls::localDate(time);
    // Calculate with the local date. Otherwise the change to summer time would shift the beginning of the day.
    return int((timegm(&date) - dawn) / wholeDay);
}
