// Gifts for the first seven days on which the player logs in. Above the gifts are the pictures of three generals. Each
// shows the general's card while a finger holds it.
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
