// A panel on which the player chooses a chat channel, to show others an item, a general or the like. Subclasses send
// the message in `OnClick(channel)`.
#pragma once
#include "ui/Widgets.h"

class ChannelPanel : public CCLayer, protected Widgets {
protected:
    enum Channel { World = 1, Country, Legion, Area };
    // `titleY` and `firstButtonY` are y positions on the panel.
    ChannelPanel(const char* titleKey, float titleY, float firstButtonY);

    CCLabel* m_title;
};
