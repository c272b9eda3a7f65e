/*
 * Finds the colour of a caption by its key, and shortens long texts.
 */
#include "ui/Captions.h"

#include "app/CCGameSysTools.h"
#include "ui/Widgets.h"

ccColor3B colorOfText(const std::string& key) {
    return CCDataTools::getColorCCC3(CCDataTools::getGameStringColor(key));
}
std::string shortened(const std::string& text, size_t mostBytes, int characters) {
    // Six characters of three bytes each are 18 bytes, so they exceed a limit of 15.
    return text.size() > mostBytes ? CCGameSysTools::subStr(text, 0, characters) + "..." : text;
}
