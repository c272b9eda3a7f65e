// Texts one below the other, centred horizontally. The upper edge of the first one is at the position of the node:
//     add(badge, verticalLabelWithStrings(charactersOf(name), 5, 20, Amber), middle(badge) + CCPoint{0, 45}, 10);
#pragma once
#include "ui/Widgets.h"

CCNode* verticalLabelWithStrings(const std::vector<std::string>& lines, float spacing, float size, ccColor3B color);
std::vector<std::string> charactersOf(const std::string& text);
