// The player's portrait with his level, and his fight force.
#pragma once
#include "ui/Widgets.h"

class CCGamePublicWidget;
class CCProgressBar;

class PlayerCard : public CCNode, Widgets {
public:
    explicit PlayerCard(CCGamePublicWidget& hud);
    void refresh();

private:
    void showPortrait();
    void showLevel();

    CCGamePublicWidget& m_hud;
    CCSprite* m_headSprite = nullptr;
    CCProgressBar* m_experience;
    CCLabel *m_level, *m_fightForce;
};
