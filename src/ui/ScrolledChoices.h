// A menu for choosing from a scrolling list. A finger chooses nothing if it lifts too far from where it went down.
#pragma once
#include <cmath>

#include "ui/MyMenu.h"

class ScrolledChoices : public MyRadioMenu {
public:
    bool ccTouchBegan(CCTouch* touch) override {
        m_downAt = touch->getLocation();
        return MyRadioMenu::ccTouchBegan(touch);
    }
    void ccTouchEnded(CCTouch* touch) override {
        const CCPoint way = touch->getLocation() - m_downAt;
        if (std::abs(way.x) <= 10 && std::abs(way.y) <= 10) return MyRadioMenu::ccTouchEnded(touch);
        ccTouchCancelled(touch);
    }

private:
    CCPoint m_downAt;
};
