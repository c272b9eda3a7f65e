// A card with the attributes of a horse that is linked in the chat. Download its pictures before you create it.
#pragma once
#include <array>

#include "ui/Widgets.h"

class CCShowHorseLayer : public CCLayer, Widgets {
public:
    CCShowHorseLayer();
    void ShowHorse(int horseId, int experience);

private:
    CCLabel* addRow(CCNode* parent, const std::string& caption, float y, const std::string& value = "");
    void SetLength(float length);

    CCSprite *m_middle, *m_bottom;
    CCLabel *m_name, *m_level, *m_stars;
    std::array<CCLabel*, 6> m_attributes;
    CCNode *m_none, *m_extended;  // the word "none", or the extra attributes that some horses have instead
    float m_extendedY;
};
