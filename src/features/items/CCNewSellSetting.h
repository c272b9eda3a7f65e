// Up to which quality drawn pieces are sold at once. The server keeps it among the assistant's settings.
#pragma once
#include "ui/Dialog.h"

class CCNewSellSetting : public Dialog {
public:
    CCNewSellSetting();
    static int level();  // 0 sells nothing, any other the qualities up to one above it

private:
    static constexpr int Levels = 6;
    enum { Save, Cancel, FirstLevel };

    void OnClick(int tag) override;
    void save();

    CCMenu* m_menu;
    int m_level = 0;
};
