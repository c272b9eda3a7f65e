// The special materials, which are counted apart.
#pragma once
#include "config/Reward.h"
#include "ui/Widgets.h"

inline constexpr ccColor3B Wheat{244, 244, 146};

// Shows a material around a point, with its name and how many the player has. It has no
// name where the number is not a special material's.
Reward addMaterial(Widgets& screen, CCNode* parent, CCPoint at, int materialId);
