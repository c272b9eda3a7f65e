// Where the points of the draws are spent.
#pragma once
#include "ui/Dialog.h"

class ChoiceDrawDialog;
class ShopShelf;

class CCIntegralShopDialog : public Dialog {
public:
    explicit CCIntegralShopDialog(ChoiceDrawDialog* opener = nullptr);
    void menuCloseCallback(CCObject* = nullptr) override;

private:
    void load();
    void build();
    void showGoods();
    void exchange();
    void exchanged();
    void renew();
    void closeIfEmpty(float);

    Weak<ChoiceDrawDialog> m_opener;
    ShopShelf* m_shelf = nullptr;
    CCLabel* m_points = nullptr;
};
