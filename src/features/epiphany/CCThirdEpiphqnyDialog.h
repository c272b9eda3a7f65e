// A general of the third quality becomes a greater one.
#pragma once
#include <cstdint>

#include "engine/CCLayer.h"

class CCGeneralsPanel;
class GeneralView;

class CCThirdEpiphqnyDialog : public CCLayer {
public:
    // `panel` shows him, and closes its dialog when a battle begins.
    CCThirdEpiphqnyDialog(uint32_t generalId, bool isFromColumn, CCGeneralsPanel* column, int quality,
                          GeneralView* panel);
};
