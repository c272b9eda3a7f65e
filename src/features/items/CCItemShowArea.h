// The channels of the chat in which the player can show an item to others.
#pragma once
#include "ui/ChannelPanel.h"

class CCItemShowArea : public ChannelPanel {
public:
    CCItemShowArea();
    void showItem(uint32_t uniqueId);

private:
    void OnClick(int channel) override;
    uint32_t m_uniqueId = 0;
};
