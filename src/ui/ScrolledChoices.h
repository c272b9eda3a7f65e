// A menu for choosing from a scrolling list. A finger that scrolls the list chooses nothing.
#pragma once
#include "ui/MyMenu.h"

class ScrolledChoices : public MyRadioMenu {
public:
    void ccTouchEnded(CCTouch* touch) override {
        if (!touch->isDrag()) return MyRadioMenu::ccTouchEnded(touch);
        ccTouchCancelled(touch);
    }
};
