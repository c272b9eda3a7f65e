#pragma once
#include "ui/Widgets.h"

// Adds a picture to the middle of a button: withIcon(addTextBtn(menu, {NextPage, "c56", "", {426, 90}}), "d359.png").
inline CCMenuItemSprite* withIcon(CCMenuItemSprite* button, const std::string& frame) {
    addSpriteFrame(button, frame, middle(button));
    return button;
}
