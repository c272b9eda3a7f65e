// The special materials, like buns and pearls. The server counts them separately from the items.
#pragma once
#include "state/Reward.h"
#include "ui/Widgets.h"

inline constexpr ccColor3B Wheat{244, 244, 146};

// Shows a material at this point, with its name and how many of it the player has. The result has no name if the id is
// not that of a special material.
Reward addMaterial(Widgets& screen, CCNode* parent, CCPoint at, int materialId);
