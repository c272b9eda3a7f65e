// The days of the game begin at four in the morning, on the server's clock.
#pragma once
#include "app/CCDataUitls.h"

// A number that no other day has, for a time in seconds since 1970.
inline int gameDay(int64_t time) {
    constexpr int dawn = 4 * 3600;
    const tm date = CCDataUitls::localDate(time - dawn);
    return 366 * date.tm_year + date.tm_yday;
}
