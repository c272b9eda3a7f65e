// The picture of a reward, as wide as `side`. Until it has been fetched its place is empty.
#pragma once
#include "ui/Widgets.h"

CCSprite* addRewardIcon(CCNode* parent, const std::string& picture, CCPoint at, float side = 70);
