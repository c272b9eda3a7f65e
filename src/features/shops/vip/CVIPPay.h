// The player's VIP level and how far it is to the next, and page by page what each level brings.
#pragma once
#include "ui/Dialog.h"

class CVIPPay : public Dialog {
public:
    CVIPPay();

private:
    void init();
    void addStanding();
    void addPages();
    void turnBy(int step);
    void onPageMoved(int page);
    void addLevelNumber(CCPoint at, float xOfTwoDigits);
    void menuCallbackChangeName();

    CCSprite* m_back = nullptr;
    CCMenu* m_menu = nullptr;
    int m_page = 0;
    std::vector<CCNode*> m_onPage;
};
