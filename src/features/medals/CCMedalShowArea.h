// Shows one of the player's medals to a channel of the chat.
#pragma once
#include "ui/ChannelPanel.h"

class CCMedalShowArea : public ChannelPanel {
public:
    CCMedalShowArea();
    void showItem(int medalId);

private:
    void OnClick(int channel) override;

    int m_medalId = 0;
    CCLabel* m_nameLabel;
};
