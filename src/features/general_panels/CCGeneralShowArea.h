// Shares one of the player's generals in a channel of the chat.
#pragma once
#include <cstdint>

#include "ui/ChannelPanel.h"

class CCGeneralShowArea : public ChannelPanel {
public:
    CCGeneralShowArea();
    void showItem(uint32_t generalId);

private:
    void OnClick(int channel) override;

    uint32_t m_generalId = 0;
};
