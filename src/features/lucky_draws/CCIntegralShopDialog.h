// A shop in which the player spends the points from his lucky draws.
#pragma once
#include "ui/Dialog.h"

class ShopShelf;

class CCIntegralShopDialog : public Dialog {
public:
    CCIntegralShopDialog();

private:
    void load();
    void build();
    void showGoods();
    void exchange();
    void exchanged();
    void renew();
    void closeIfEmpty(float);

    ShopShelf* m_shelf = nullptr;
    CCLabel* m_points = nullptr;
};
