// The player has won a medal.
#pragma once
#include "ui/Dialog.h"

class CCMedalGetNotice : public Dialog {
public:
    CCMedalGetNotice();
    ~CCMedalGetNotice() override;

private:
    void resCheck(bool areThere, int32_t);
    void showMedal(int medalId);

    bool m_isResLoaded = false;
};
