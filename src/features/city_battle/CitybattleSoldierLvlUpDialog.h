// The player buys the next level of soldiers for the city battle.
#pragma once
#include "ui/Dialog.h"

class CitybattleSoldierLvlUpDialog : public Dialog {
public:
    explicit CitybattleSoldierLvlUpDialog(Callback<> levelUp);  // `levelUp` sends the request

private:
    void build();
    void addColumn(int level, float x, const char* frame, ccColor3B color);
    void soldierLvlUpCallback();

    const Callback<> m_levelUp;
};
