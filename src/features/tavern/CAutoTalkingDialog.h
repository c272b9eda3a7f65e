// Asks how many guests the tavern is to call by itself. Each has his price.
#pragma once
#include "ui/Dialog.h"

class AmountInput;

class CAutoTalkingDialog : public Dialog {
public:
    static constexpr int32_t GuestCost = 10;
    explicit CAutoTalkingDialog(Callback<int> confirmed);

private:
    enum Buttons { Confirm, Cancel };
    void OnClick(int tag) override;
    void UpdateExplain(int32_t count);

    const Callback<int> m_confirmed;
    AmountInput* m_amount;
    CCNode* m_explanation = nullptr;
};
