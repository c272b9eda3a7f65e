// A general of any quality but the third becomes a greater one.
#pragma once
#include <cstdint>

#include "engine/CCLayer.h"

class CCGeneralsPanel;
class GeneralView;

class CCSecondEpiphqnyDialog : public CCLayer {
public:
    // `panel` shows him, and closes its dialog when a battle begins.
    CCSecondEpiphqnyDialog(uint32_t generalId, bool isFromColumn, CCGeneralsPanel* column, int quality,
                           GeneralView* panel);
};
