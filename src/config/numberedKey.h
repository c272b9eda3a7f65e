// Inserts a number into a pattern, for example into the key of a text:
//     game_str(numberedKey("arean.title.text%02d", title))
#pragma once
#include <cstdio>
#include <string>

inline std::string numberedKey(const char* pattern, int number) {
    char key[64];
    std::snprintf(key, sizeof key, pattern, number);
    return key;
}
