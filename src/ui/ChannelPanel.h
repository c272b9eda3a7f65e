// Shows something to others: a title, and a button for each channel of the chat that the player can use. Subclasses say
// in `OnClick(channel)` what is sent.
#pragma once
#include "ui/Widgets.h"

class ChannelPanel : public CCLayer, protected Widgets {
protected:
    enum Channel { World = 1, Country, Legion, Area };
    // Both heights are in the panel.
    ChannelPanel(const char* titleKey, float titleY, float firstButtonY);

    CCLabel* m_title;
};
