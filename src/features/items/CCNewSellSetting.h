// In this dialog, the player chooses which items from draws the game sells automatically.
#pragma once
#include "ui/Dialog.h"

class CCNewSellSetting : public Dialog {
public:
    CCNewSellSetting();
    static int level();  // 0 sells nothing; n sells all qualities up to n + 1

private:
    static constexpr int Levels = 6;
    enum { Save, Cancel, FirstLevel };

    void OnClick(int tag) override;
    void save();

    CCMenu* m_menu;
    int m_level = 0;
};
