// A medal that a line of the chat names. Any tap closes it.
#pragma once
#include "ui/Widgets.h"

class CCXMLData;

class CCShowMadalInfo : public CCLayer, Widgets {
public:
    static CCXMLData find(int medalId);  // those above 999 are senior ones and have levels
    CCShowMadalInfo(int medalId, int level);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return true; }
    void ccTouchEnded(CCTouch*) override { removeFromParent(); }
};
