// The player has won a medal.
#pragma once
#include <optional>

#include "features/medals/Medals.h"
#include "ui/Dialog.h"

class CCMedalGetNotice : public Dialog {
public:
    CCMedalGetNotice();

private:
    void resCheck(bool areThere, int32_t);
    void showMedal(int medalId);

    std::optional<MedalSheets> m_sheets;
};
