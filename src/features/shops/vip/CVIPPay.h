// Shows the player's VIP level, and how much gold he must still buy for the next one. Each level has a page with its
// benefits.
#pragma once
#include <map>

#include "ui/Dialog.h"

class CVIPGiftShopDialog;

class CVIPPay : public Dialog {
public:
    CVIPPay();

private:
    void init();
    void addStanding();
    void followAccount(float);
    void addPages();
    void turnBy(int step);
    void onPageMoved(int page);
    void addLevelNumber(CCPoint at, float xOfTwoDigits);
    void menuCallbackChangeName();

    CCSprite* m_back = nullptr;
    CCMenu* m_menu = nullptr;
    int m_page = 0;
    int64_t m_shownTotal = 0;
    int m_shownLevel = 0;
    std::vector<CCNode*> m_standing, m_onPage;
    std::map<int, CVIPGiftShopDialog*> m_gifts;  // by level. Only the gift of the current page is visible
};
