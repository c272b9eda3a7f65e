// Pictures that may not be on the device yet. A sprite is there at once and shows a placeholder until its picture has
// been fetched.
#pragma once
#include <string>

class CCSprite;

class CCReourceManager {
public:
    static CCSprite* spriteWithFile(const std::string& file, const std::string& placeholder = "");
};
