// Adds the picture of a reward, `side` points wide. If it must be downloaded first, nothing is visible until then.
#pragma once
#include "ui/Widgets.h"

CCSprite* addRewardIcon(CCNode* parent, const std::string& picture, CCPoint at, float side = 70);
