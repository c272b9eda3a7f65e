// The player has won a medal.
#pragma once
#include <optional>

#include "features/medals/Medals.h"
#include "ui/Dialog.h"

class CCMedalGetNotice : public Dialog {
public:
    CCMedalGetNotice();

private:
    void resCheck(bool areThere);
    void showMedal(int medalId);

    std::optional<MedalSheets> m_sheets;
};
