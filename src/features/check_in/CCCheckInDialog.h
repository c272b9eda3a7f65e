// A menu that opens the dialogs for vitality, rankings, achievements, letters and events.
#pragma once
#include "ui/Dialog.h"

class CCCheckInDialog : public Dialog {
public:
    CCCheckInDialog();

private:
    void OnClick(int entry) override;
    void checkNewMailListener(float = 0);

    CCNode *m_mailGlow = nullptr, *m_vitalityGlow = nullptr;
};
