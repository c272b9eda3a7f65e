// Lets the player invest in the world city where he lives.
#pragma once
#include "ui/CDialogButtonWidget.h"
#include "ui/Dialog.h"

// Declares the investment dialog, which works with or without a city dialog behind it.
class CCNoticeLayer;
class CWorldInfoDialog;

class CWorldDevDialog : public Dialog {
public:
    explicit CWorldDevDialog(CWorldInfoDialog* city = nullptr);

private:
    CCNode* addDropDown(std::span<const char* const> keys, float top, float firstY, float scaleY, int z,
                        Callback<int> chosen);
    void chooseStrength(int strength);
    void RefreshData();
    void invest();

    // Null if no city was passed to the constructor, so test it before use.
    const Weak<CWorldInfoDialog> m_city;
    std::array<CDialogProPertyWidget, 3> m_rows;
    CCNoticeLayer* m_notices;
};
