// Asks how many guests the tavern is to call by itself. Each has his price.
#pragma once
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

class CAutoTalkingDialog : public Dialog {
public:
    static constexpr int32_t GuestCost = 10;
    explicit CAutoTalkingDialog(Callback<int> confirmed);

private:
    enum Buttons { Plus, Minus, Most, Confirm, Cancel };
    void OnClick(int tag) override;
    void UpdateExplain(int32_t count);
    void UpdateInputExplain(float = 0);

    const Callback<int> m_confirmed;
    const int32_t m_most;
    int32_t m_count = -1;  // that the explanation speaks of
    TextFieldTTFDefaultTest* m_field;
    CCNode* m_explanation = nullptr;
};
