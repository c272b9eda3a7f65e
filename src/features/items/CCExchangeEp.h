// Lets two generals swap their equipment.
#pragma once
#include "ui/Dialog.h"

class CCGeneralsPanel;

class CCExchangeEp : public Dialog {
public:
    // `exchanged` gets the index of the general who is selected at the left.
    explicit CCExchangeEp(Callback<int> exchanged);

private:
    void loadDatas();
    void exchange();
    void showResult();

    Callback<int> m_exchanged;
    CCGeneralsPanel *m_left, *m_right;
    CCMenuItem* m_exchangeButton;
};
