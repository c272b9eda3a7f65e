// Returns a text of the game and replaces its placeholders: game_str("athletics.res.text20", minutes, seconds) replaces
// {0} and {1}. Placeholders inside the values stay unchanged.
#pragma once
#include <concepts>
#include <initializer_list>

#include "config/CCDataTools.h"

inline std::string to_str(std::string text) { return text; }
inline std::string to_str(const char* text) { return text; }
template <std::integral Number>
std::string to_str(Number number) {
    return std::to_string(number);
}
std::string to_str(double number);  // at most six significant digits: "12.5", "3". A million becomes "1e+06"

std::string fillText(std::string text, std::initializer_list<std::string> values);

template <class... Values>
std::string game_str(const std::string& key, const Values&... values) {
    return fillText(CCDataTools::getGameString(key), {to_str(values)...});
}
