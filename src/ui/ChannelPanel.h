// Lets the player show something to others. The panel has a title, and a button for each chat channel that he can use.
// Subclasses send the message in `OnClick(channel)`.
#pragma once
#include "ui/Widgets.h"

class ChannelPanel : public CCLayer, protected Widgets {
protected:
    enum Channel { World = 1, Country, Legion, Area };
    // `titleY` and `firstButtonY` are heights within the panel.
    ChannelPanel(const char* titleKey, float titleY, float firstButtonY);

    CCLabel* m_title;
};
