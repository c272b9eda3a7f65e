// Texts one below the other. The first one begins at the position of the node, and all are centred horizontally. The
// node itself has no size:
//     add(badge, verticalLabelWithStrings(charactersOf(name), 5, 20, Amber), middle(badge) + CCPoint{0, 45}, 10);
#pragma once
#include "ui/Widgets.h"

CCNode* verticalLabelWithStrings(const std::vector<std::string>& lines, float spacing, float size, ccColor3B color);
std::vector<std::string> charactersOf(const std::string& text);
