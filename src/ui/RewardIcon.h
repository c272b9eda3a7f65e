// Adds the picture of a reward, `side` points wide. Nothing is visible until the picture has been downloaded.
#pragma once
#include "ui/Widgets.h"

CCSprite* addRewardIcon(CCNode* parent, const std::string& picture, CCPoint at, float side = 70);
