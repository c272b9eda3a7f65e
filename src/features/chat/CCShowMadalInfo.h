// Shows a medal that is linked in the chat. A tap closes it.
#pragma once
#include "ui/Widgets.h"

class CCXMLData;

class CCShowMadalInfo : public CCLayer, Widgets {
public:
    static CCXMLData find(int medalId);  // ids above 999 are senior medals, which have levels
    CCShowMadalInfo(int medalId, int level);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return true; }
    void ccTouchEnded(CCTouch*) override { removeFromParent(); }
};
