// Shares one of the player's horses in a channel of the chat.
#pragma once
#include "ui/ChannelPanel.h"

class CCHorseShowArea : public ChannelPanel {
public:
    CCHorseShowArea();
    void showItem(int blood);

private:
    void OnClick(int channel) override;

    int m_blood = 0;
};
