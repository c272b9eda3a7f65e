// Asks how often to attack an elite map, or how many cards to buy or to use.
#pragma once
#include "ui/Dialog.h"

class AmountInput;

class OnBuyOk {
public:
    virtual ~OnBuyOk() = default;
    virtual void buy(int quantity) = 0;
};

class CCMaxDailog : public Dialog {
public:
    enum Mode { Plain, BuyingCards, UsingCards };
    CCMaxDailog(int maximum, const std::string& titleKey, OnBuyOk* target, Mode mode);

private:
    enum Tag { Confirm = 1, Cancel };
    void OnClick(int tag) override;
    void explain(int quantity);

    const Weak<OnBuyOk> m_target;
    const Mode m_mode;
    AmountInput* m_amount;
    CCLabel* m_message;
};
