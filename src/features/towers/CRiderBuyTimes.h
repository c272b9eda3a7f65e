// Asks how often the rider is to be shaken automatically, and tells what that costs.
#pragma once
#include "features/towers/CRiderLayer.h"

class AmountInput;

class CRiderBuyTimes : public Dialog {
public:
    explicit CRiderBuyTimes(CRiderLayer* owner);

private:
    void build();
    void showCost(int times);
    void OnClick(int tag) override;

    const Weak<CRiderLayer> m_owner;  // closes by itself when the event ends
    AmountInput* m_amount = nullptr;
    CCLabel* m_notice = nullptr;
};
