// Lets two generals swap their equipment.
#pragma once
#include "ui/Dialog.h"

class CCGeneralsPanel;

class CCExchangeEp : public Dialog {
public:
    // When the server has answered, `exchanged` gets the index of the left general in the list.
    explicit CCExchangeEp(Callback<int> exchanged);

private:
    void loadDatas();
    void exchange();
    void showResult();

    Callback<int> m_exchanged;
    CCGeneralsPanel *m_left, *m_right;
    CCMenuItem* m_exchangeButton;
};
