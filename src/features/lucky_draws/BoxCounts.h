// How many boxes are to be bought, and how many to be opened one after the other.
#pragma once
#include "ui/AmountInput.h"
#include "ui/Dialog.h"

class BoxCountDialog : public Dialog {
protected:
    explicit BoxCountDialog(const AmountInput::Rules& rules);
    virtual std::string describe(int count) const = 0;
    virtual void makeSure() = 0;

    CCSprite* m_back;
    AmountInput* m_amount;
};

// Each box costs more than the one before it, up to a limit.
class CCBuyBox : public BoxCountDialog {
public:
    CCBuyBox(uint32_t boughtBefore, Callback<int> buy);
    int64_t getTotalPrices(int count) const;
    int getMaxBox() const;

private:
    int64_t priceOf(int box) const;
    std::string describe(int count) const override;
    void makeSure() override;
    void followGold(float);

    const uint32_t m_boughtBefore;
    const Callback<int> m_buy;
    uint32_t m_gold;
};

class CCAutoOpenBox : public BoxCountDialog {
public:
    CCAutoOpenBox(int32_t unopened, Callback<int> start);

private:
    std::string describe(int count) const override;
    void makeSure() override;

    const Callback<int> m_start;
};
