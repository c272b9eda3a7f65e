// A menu that opens the daily activities: vitality, rankings, achievements, letters and the rewards of events.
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
