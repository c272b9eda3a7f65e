// An investment in the world city in which the player lives. The dialog of that city hears the answer.
#pragma once
#include "ui/CDialogButtonWidget.h"
#include "ui/Dialog.h"

class CCNoticeLayer;

class CWorldDevDialog : public Dialog {
public:
    CWorldDevDialog();

private:
    CCNode* addDropDown(std::span<const char* const> keys, float top, float firstY, float scaleY, int z,
                        Callback<int> chosen);
    void chooseStrength(int strength);
    void RefreshData();
    void invest();

    std::array<CDialogProPertyWidget, 3> m_rows;
    CCNoticeLayer* m_notices;
};
