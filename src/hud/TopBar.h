// Shows the player's gold and silver, his VIP level, his free builders, the cool-down after a battle, and the current
// campaign.
#pragma once
#include "ui/Widgets.h"

class CCGamePublicWidget;
class CCLabelBMFont;
class CCProgressBar;

class TopBar : public CCNode, Widgets {
public:
    TopBar(CCGamePublicWidget& hud, bool isMainCity);
    void refresh();

private:
    // An icon with an amount, which flashes when it changes.
    struct Amount {
        CCSprite* icon;
        CCLabelBMFont* label;
        ccColor3B color;
        uint32_t shown;
        void show(uint32_t amount);
        float right() const;
    };
    Amount addAmount(const char* icon, const char* font, ccColor3B color, uint32_t amount);

    void addCampaignButton(CCGamePublicWidget& hud, bool isMainCity);
    void layOutGoods();
    void keepCaps();
    void showBuilders();
    void showOrders();
    void showCampaign();

    CCGamePublicWidget& m_hud;
    Amount m_gold, m_money;
    CCMenuItemSprite *m_charge, *m_orders;
    CCLabelBMFont *m_vip, *m_builders;
    int m_freeBuilders = 0, m_campaignId = -1;
    CCNode* m_ordersBadge;
    CCProgressBar* m_coolDown = nullptr;
    CCLabel* m_campaign;
};
