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
    void showMedal();

    const int m_medalId;  // the next may come while the pictures are fetched
    std::optional<MedalSheets> m_sheets;
};
