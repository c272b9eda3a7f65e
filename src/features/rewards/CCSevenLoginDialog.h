// Gifts for the first seven days on which the player logs in. While a finger holds the picture of a general, the dialog
// shows the general's card.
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
