// Two generals swap all that they wear.
#pragma once
#include "ui/Dialog.h"

class CCGeneralsPanel;

class CCExchangeEp : public Dialog {
public:
    // Once they have, `exchanged` gets the place of the left one in the list of generals.
    explicit CCExchangeEp(Callback<int> exchanged);

private:
    void loadDatas();
    void exchange();
    void showResult();

    Callback<int> m_exchanged;
    CCGeneralsPanel *m_left, *m_right;
    CCMenuItem* m_exchangeButton;
};
