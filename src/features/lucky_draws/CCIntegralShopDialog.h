// Where the points of the draws are spent.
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
