// One of the market's three panels: a slider for the amount of food, its price in silver, and the button for the trade.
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
    // True if the panel's buttons are enabled. A panel for buying enables them if the player has 100 silver
    // more than 1000 units of food cost.
    bool isOpen() const;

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
