// The merchants of the ancient city. One takes orange jade and the other gold; their stock lasts for one visit.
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
    std::vector<int> m_ordered;  // last, of each: a late answer may come after that to another order
    CCNode* m_panel;
    CCLabelBMFont *m_price, *m_means, *m_purple = nullptr;
    int m_chosen = 0;  // from 1
    bool m_isLeft = false;
};

// A shop over the whole screen, which closes as the player leaves it.
class CCAncientCityMeetMerchantDialog : public Dialog {
public:
    explicit CCAncientCityMeetMerchantDialog(Callback<> left, AncientShop::Kind kind = AncientShop::Jade);
};
class CCAncientCityMeetGoldMerchantDialog : public CCAncientCityMeetMerchantDialog {
public:
    explicit CCAncientCityMeetGoldMerchantDialog(Callback<> left)
        : CCAncientCityMeetMerchantDialog(std::move(left), AncientShop::Gold) {}
};
