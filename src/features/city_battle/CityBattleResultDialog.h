// Shows the result of a city battle and its reward. The player can pay gold to multiply the reward.
#pragma once
#include "ui/Dialog.h"

class CCLabelBMFont;

class CityBattleResultDialog : public Dialog {
public:
    // Pass true if the player gets the reward without a battle. The dialog then shows an invented victory.
    explicit CityBattleResultDialog(bool isOneTime);

private:
    void build();
    void addOutcome();
    void offerChange(uint8_t kind);
    void changed();
    void menuExitCallback();

    const bool m_isOneTime;
    CCLabelBMFont *m_amountLabel = nullptr, *m_multiplierLabel = nullptr;
    CCMenuItem* m_changeButtons[2]{};
};
