// The digits that follow the word VIP.
#pragma once
#include <string>

// The last digit of a number: "d920_{01-10}.png", where the tenth is the 0.
inline std::string vipDigitFrame(int number) {
    const unsigned digit = unsigned(number) % 10;
    return "d920_" + (digit == 0 ? "10" : "0" + std::to_string(digit)) + ".png";
}
