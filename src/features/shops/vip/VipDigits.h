// Pictures of the digits after the word "VIP".
#pragma once
#include <string>

// Returns the frame for the last digit of a number. The frames are d920_01.png to d920_10.png, and the last one shows a
// 0.
inline std::string vipDigitFrame(int number) {
    const unsigned digit = unsigned(number) % 10;
    return "d920_" + (digit == 0 ? "10" : "0" + std::to_string(digit)) + ".png";
}
