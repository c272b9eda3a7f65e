// How a city battle has ended, and its reward, which gold may multiply.
#pragma once
#include "ui/Dialog.h"

class CCLabelBMFont;

class CityBattleResultDialog : public Dialog {
public:
    // The lobby's reward without a battle shows a victory that is always the same, and leaves the player where he is.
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
