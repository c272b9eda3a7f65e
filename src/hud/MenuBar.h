// The main menu at the lower and the right edge of the screen. A button opens and closes it.
#pragma once
#include <vector>

#include "ui/Widgets.h"

class CCGamePublicWidget;

class MenuBar : public CCNode {
public:
    explicit MenuBar(CCGamePublicWidget& hud);

    // Places the buttons that the main building's level has unlocked, without gaps.
    void layOut();
    void refresh();
    void open();
    void close();

    static inline bool isOpen = true;  // static, so that the next map keeps the menu open or closed

private:
    struct Bar {
        CCMenu* menu;
        CCPoint step;  // how far the closed menu moves out of the screen, for each unlocked button
        std::vector<CCMenuItemSprite*> buttons;
        int count = 0;  // number of unlocked buttons; the others are disabled
        CCPoint folded() const { return step * float(count); }
    };
    void toggle();
    void slide();
    void follow(float);

    Bar m_row, m_column;
    int m_level = 0;  // the main building's level when the buttons were last placed
    CCSprite *m_inwards, *m_outwards, *m_backdrop;
};
