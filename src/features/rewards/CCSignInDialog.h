// The player signs in once a day for the day's reward. He can also buy some of the days that he has missed.
#pragma once
#include "ui/Dialog.h"

class CCSignInScrollView;

class CCSignInDialog : public Dialog {
public:
    CCSignInDialog();

    // The rewards of this month, in the order of the days. Each has a type, an amount or id, and the VIP level from
    // which the reward is doubled.
    static std::vector<std::vector<int32_t>> getCurMonthSignInfo();
    static bool isSigned(size_t day);  // day 0 is the first of the month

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
