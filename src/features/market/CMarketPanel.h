// One of the market's three rows: how much food, for how much silver, and the button that orders it.
#pragma once
#include "ui/CDialogButtonWidget.h"

class Slider;

class CMarketPanel : public CCLayer, public Widgets {
public:
    enum Trade { Buy = 1, Sale, BlackMarket };
    explicit CMarketPanel(Trade trade);

    void showLimit();

private:
    static int32_t tradeLimit();
    bool isOpen() const;  // whether a trade is possible, and worth while

    void buildButtons();
    void buildSlider();
    void buildRows();
    void OnClick(int tag) override;
    bool isOrdering() const;
    void order();
    template <class Message>
    void order(uint32_t reply);

    double price() const;
    bool choose(int64_t amount);
    void showAmount(int32_t amount);
    void moveThumbToAmount();

    const Trade m_trade;
    int32_t m_amount = 0, m_ordered = 0;
    CCMenu* m_menu;
    Slider* m_slider;
    CCSprite* m_fill;
    CDialogProPertyWidget m_amountRow, m_limitRow, m_costRow;
};
