// Everything that screens read of the configuration: texts, colours and typed look-ups in the tables.
#pragma once
#include <string>

#include "engine/geometry.h"

class CCDataTools {
public:
    // An empty text where the key is missing.
    static std::string getGameString(const std::string& key);
    static std::string getGameStringColor(const std::string& key);  // "0xffffff" where there is none
    // The data-loading script's way in. Safe while other threads read.
    static void setGameString(const std::string& key, const std::string& text);
    static void setGameStringColor(const std::string& key, const std::string& color);

    // Answers how many it replaced.
    static int replaceStr(std::string& text, const std::string& from, const std::string& to);
};
