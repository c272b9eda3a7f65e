// A game day begins at four in the morning, local time.
#pragma once
#include "app/CCDataUitls.h"

// Returns a number for the game day that contains `time`, in seconds since 1970. Each day has its own number.
inline int gameDay(int64_t time) {
    constexpr int dawn = 4 * 3600, wholeDay = 24 * 3600;
    tm date = CCDataUitls::localDate(time);
    // Calculate with the local date. Otherwise the change to summer time would shift the beginning of the day.
    return int((timegm(&date) - dawn) / wholeDay);
}
