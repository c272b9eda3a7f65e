// The merchants of the ancient city. One sells for orange jade, the other for gold. Their stock is limited for each
// visit.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Dialog.h"

class CCLabelBMFont;

class AncientShop : public CCNode, public Widgets {
public:
    enum Kind { JadeByHand, Jade, Gold };
    AncientShop(Kind kind, Callback<> leave);
    void OnClick(int ident) override;

private:
    void addJades(CCSprite* board);
    void addGold(CCSprite* board, CCMenu* menu);
    void showMeans();
    int64_t means() const;
    void chooseAmount();
    void buy(int ident, int amount);
    void buyAll();
    void bought();

    const Kind m_kind;
    std::vector<CCXMLData> m_goods;
    std::vector<int> m_stock;
    // Amount of the last order, for each of the goods. The answer doesn't contain it, and may arrive after an order of
    // other goods.
    std::vector<int> m_ordered;
    CCNode* m_panel;
    CCLabelBMFont *m_price, *m_means, *m_purple = nullptr;
    int m_chosen = 0;  // number of the selected goods, counted from 1
    bool m_isLeft = false;
};

// A merchant's shop as a dialog of its own. It closes when the player leaves the shop.
class CCAncientCityMeetMerchantDialog : public Dialog {
public:
    explicit CCAncientCityMeetMerchantDialog(Callback<> left, AncientShop::Kind kind = AncientShop::Jade);
};
class CCAncientCityMeetGoldMerchantDialog : public CCAncientCityMeetMerchantDialog {
public:
    explicit CCAncientCityMeetGoldMerchantDialog(Callback<> left)
        : CCAncientCityMeetMerchantDialog(std::move(left), AncientShop::Gold) {}
};
