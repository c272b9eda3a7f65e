// Functions that prepare captions and names for the screen.
#pragma once
#include <string>

#include "config/CCDataTools.h"

// Returns the colour that the text tables contain for this caption, or white if there is none.
ccColor3B colorOfText(const std::string& key);
// If the text is longer than `mostBytes` bytes, returns its first `characters` characters and three dots.
std::string shortened(const std::string& text, size_t mostBytes, int characters);
