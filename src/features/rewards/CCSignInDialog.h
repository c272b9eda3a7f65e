// Signs the player in once a day for the day's reward. Those of a higher VIP level can buy the days that they missed.
#pragma once
#include "ui/Dialog.h"

class CCSignInScrollView;

class CCSignInDialog : public Dialog {
public:
    CCSignInDialog();

    // The rewards of this month by its days: what, how much, and from which VIP level on it is doubled.
    static std::vector<std::vector<int32_t>> getCurMonthSignInfo();
    static bool isSigned(size_t day);  // the first is 0

private:
    void init();
    void load(Waiting how);
    void loadInfo();
    void showMonth();
    void showDays();
    static int getHaveSignInDays();
    void OnClick(int days) override;
    void onOk();
    void sign(uint8_t days);
    void waitSignIn();

    CCLabel *m_title = nullptr, *m_signedDays = nullptr;
    CCMenuItem *m_signButton = nullptr, *m_makeUpButton = nullptr;
    CCSignInScrollView* m_calendar = nullptr;
    int m_makeUpDays = 0;
};
