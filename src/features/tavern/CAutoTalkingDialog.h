// Asks the player how many guests the tavern should call automatically. Each call costs `GuestCost` gold.
#pragma once
#include "ui/Dialog.h"

class CAutoTalkingDialog : public Dialog {
public:
    static constexpr int32_t GuestCost = 10;
    explicit CAutoTalkingDialog(Callback<int> confirmed);

private:
    void UpdateExplain(int32_t count);

    CCNode* m_explanation = nullptr;
};
