// Gifts for the first seven days on which the player logs in. Three generals above show their cards while a finger
// holds them.
#pragma once
#include "ui/Dialog.h"

class MyTouchEventMenu;

class CCSevenLoginDialog : public Dialog {
public:
    CCSevenLoginDialog();

private:
    void init();
    void showGeneral(CCObject* sender);

    MyTouchEventMenu* m_generals = nullptr;
    CCNode* m_card = nullptr;
};
