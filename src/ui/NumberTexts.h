// Numbers as texts. `state/CCDataUitls.h` has more functions for dates and times.
#pragma once
#include <cstdint>
#include <cstdio>
#include <string>

inline std::string twoDigits(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }
inline std::string withDecimals(double value, int decimals) {
    char text[400];  // the largest double has 309 digits
    std::snprintf(text, sizeof text, "%.*f", decimals, value);
    return text;
}
// Hours, minutes and seconds, like "3:07:09".
inline std::string clockText(int64_t seconds) {
    char text[48];
    std::snprintf(text, sizeof text, "%lld:%02d:%02d", static_cast<long long>(seconds / 3600), int(seconds / 60 % 60),
                  int(seconds % 60));
    return text;
}
