// Watches what a new player has reached, and opens the guide that comes next. Draws nothing itself.
#pragma once
#include "engine/CCLayer.h"

class NewBieGuideDialog : public CCLayer {
public:
    // The scene that is being built, where the running one is still another.
    explicit NewBieGuideDialog(CCScene* scene = nullptr);
};
