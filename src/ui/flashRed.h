// Turns a label red twice. `rest` is its normal colour.
#pragma once
#include "engine/CCAction.h"
#include "ui/Widgets.h"

inline void flashRed(CCNode* label, ccColor3B rest) {
    label->runAction(Do::repeat(Do::sequence({Do::tintTo(0.1f, Red), Do::tintTo(0.1f, rest)}), 2));
}
