// Shows one of the player's generals to a channel of the chat.
#pragma once
#include <cstdint>

#include "ui/Widgets.h"

class CCGeneralShowArea : public CCLayer, Widgets {
public:
    CCGeneralShowArea();
    void showItem(uint32_t generalId);

private:
    void OnClick(int channel) override;

    uint32_t m_generalId = 0;
};
