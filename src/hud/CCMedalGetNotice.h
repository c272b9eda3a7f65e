// Shows a medal that the player has just received.
#pragma once
#include <optional>

#include "features/medals/Medals.h"
#include "ui/Dialog.h"

class CCMedalGetNotice : public Dialog {
public:
    explicit CCMedalGetNotice(uint32_t medalId);
    void menuCloseCallback(CCObject* = nullptr) override;

private:
    void resCheck(bool areThere);
    void showMedal();

    const int m_medalId;
    std::optional<MedalSheets> m_sheets;
};
