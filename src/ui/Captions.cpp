#include "ui/Captions.h"

#include "app/CCGameSysTools.h"
#include "ui/Widgets.h"

ccColor3B colorOfText(const std::string& key) {
    return CCDataTools::getColorCCC3(CCDataTools::getGameStringColor(key));
}
std::string sentence(const char* key, std::initializer_list<std::string> values) {
    std::string text = game_str(key);
    int place = 0;
    for (const std::string& value : values) CCDataTools::replaceStr(text, "{" + to_str(place++) + "}", value);
    return text;
}
std::string shortened(const std::string& text, size_t mostBytes, int characters) {
    return text.size() > mostBytes ? CCGameSysTools::subStr(text, 0, characters) + "..." : text;
}
