// Lets the player show an item to others in the chat.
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
