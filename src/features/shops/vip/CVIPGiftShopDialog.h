// The gift box of a VIP level, which the player can buy once. It is part of that level's page in CVIPPay.
#pragma once
#include "ui/Widgets.h"

class CVIPGiftShopDialog : public CCLayer, public Widgets {
public:
    explicit CVIPGiftShopDialog(int level);
    void showState();

private:
    void addBuyButton();
    bool isBought() const;
    void menuCallBack();
    void buy();
    void updateaState();

    const int m_level;
    const CCXMLData m_gift;
    CCSprite* m_boughtMark = nullptr;
    CCMenuItem* m_buy = nullptr;
};
