// The special materials, which are counted apart.
#pragma once
#include <string>
#include <vector>

#include "ui/Widgets.h"

inline constexpr ccColor3B Wheat{244, 244, 146};

// Shows a material around a point, with its name and how many the player has. Answers its picture, name and count, or
// nothing where the number is not a special material's.
std::vector<std::string> addMaterial(Widgets& screen, CCNode* parent, CCPoint at, int materialId);
