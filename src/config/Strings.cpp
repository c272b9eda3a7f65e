#include "config/CCDataTools.h"
#include "config/game_str.h"

int CCDataTools::replaceStr(std::string& text, const std::string& from, const std::string& to) {
    if (from.empty()) return 0;
    int replaced = 0;
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size(), ++replaced)
        text.replace(at, from.size(), to);
    return replaced;
}

std::string fillText(std::string text, std::initializer_list<std::string> values) {
    int number = 0;
    for (const std::string& value : values) {
        if (!value.empty()) CCDataTools::replaceStr(text, "{" + std::to_string(number) + "}", value);
        ++number;
    }
    return text;
}
