// Explanations in a general's panel. They appear while a finger rests on certain parts of the panel, like the portrait.
#pragma once
#include "ui/Widgets.h"

struct GeneralDetails;

// A text on a bar that adapts to the text's size.
class TextTip : public CCNode, Widgets {
public:
    TextTip();
    void setText(const std::string& text);
    float width() const;

private:
    CCSprite* m_bar;
    CCLabel* m_label = nullptr;
};

// Shows by how much each reincarnation raises the general's attributes.
class GrowthTip : public CCNode, Widgets {
public:
    GrowthTip();
    void show(const GeneralDetails& general);

private:
    CCTextNode *m_leader, *m_strength, *m_intellect;
};
// Shows how a general's maximum of soldiers grows, and the two types of soldiers that belong to his occupation.
class SoldierTip : public CCNode, Widgets {
public:
    SoldierTip();
    void show(const GeneralDetails& general);

private:
    CCLabel *m_growth, *m_types;
};
