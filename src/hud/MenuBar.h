// The main menu along the lower and the right edge, which slides away behind its toggle.
#pragma once
#include <vector>

#include "ui/Widgets.h"

class CCGamePublicWidget;

class MenuBar : public CCNode {
public:
    explicit MenuBar(CCGamePublicWidget& hud);

    // Shows the buttons that the main building's level has reached, without gaps.
    void layOut();
    void refresh();
    void open();
    void close();

    static inline bool isOpen = true;  // the next map shows the menu as this one leaves it

private:
    struct Bar {
        CCMenu* menu;
        CCPoint step;  // further out for each button that is there
        std::vector<CCMenuItemSprite*> buttons;
        int count = 0;  // of those that are there; the others are disabled
        CCPoint folded() const { return step * float(count); }
    };
    void toggle();
    void slide();
    void follow(float);

    Bar m_row, m_column;
    int m_level = 0;  // that the buttons are laid out for
    CCSprite *m_inwards, *m_outwards, *m_backdrop;
};
