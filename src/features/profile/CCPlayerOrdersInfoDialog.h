// Shows the player's military orders. He can buy more, and pay to end the cool-down after a battle.
#pragma once
#include "ui/Dialog.h"

class CCLabelBMFont;

class CCPlayerOrdersInfoDialog : public Dialog {
public:
    CCPlayerOrdersInfoDialog();

private:
    void updateInfo(float = 0);
    void clearCoolDown();
    void buy();
    void bought();
    void refuse(const char* key) { tell(game_str(key), OneLine, 150); }

    CCLabelBMFont* m_coolDown;
    CCMenuItem* m_clearButton;
    CCNode* m_badge;
};
