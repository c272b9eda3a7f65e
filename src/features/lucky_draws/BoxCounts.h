// These dialogs ask the player how many lucky boxes he wants to buy, or to open automatically.
#pragma once
#include "ui/Dialog.h"

class AmountInput;

// Asks how many boxes to buy. The price can rise with each box.
class CCBuyBox : public Dialog {
public:
    CCBuyBox(uint32_t boughtBefore, Callback<int> buy);
    int64_t getTotalPrices(int count) const;
    int getMaxBox() const;

private:
    int64_t priceOf(int box) const;
    void OnClick(int) override;
    void followGold(float);

    const uint32_t m_boughtBefore;
    const Callback<int> m_buy;
    uint32_t m_gold;
    AmountInput* m_amount;
};

class CCAutoOpenBox : public Dialog {
public:
    CCAutoOpenBox(int32_t unopened, Callback<int> start);
};
