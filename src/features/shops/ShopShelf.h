// Six goods that change four times a day, each of which is sold once, and the card of the chosen one beside them.
#pragma once
#include "config/Reward.h"
#include "net/messages/shops.h"
#include "ui/Widgets.h"

class ItemInfoPanel;

class ShopShelf : public CCNode, public Widgets {
public:
    struct Good {
        int ident, price;
        Reward reward;
        int number;  // on its card
        std::array<double, 3> attrValues{};
        Frames looks{"UI/a/a599_2_1.png", "UI/a/a599_2_2.png"};
        const char* currency = "d914.png";
        float currencyScale = 0.5f;
        ccColor3B priceColor = Yellow;
    };
    using Describe = std::optional<Good> (*)(const Protocol::ShopItemInfo&);

    ShopShelf();
    CCSprite* back() const { return m_back; }
    CCMenu* menu() const { return m_menu; }

    // Entries that cannot be described leave their places empty. What the player has chosen stays so.
    void fill(const std::vector<Protocol::ShopItemInfo>& entries, Describe describe);
    const Good* chosenForSale() const;
    // What has been ordered, until it is sold.
    void markOrdered(int ident);
    bool isOrdered(int ident) const;
    void markSold(int ident, bool isStamped = true);

    static int secondsToNextGoods();

private:
    struct Place {
        Good good;
        CCMenuItem* button;
        bool isOrdered = false, isSold = false;
    };
    void addGood(const Good& good, CCPoint at);
    void OnClick(int place) override;
    void markChosen();
    void updateLeftTime(float);

    CCSprite* m_back;
    CCMenu* m_menu;
    CCLabel* m_countdown;
    ItemInfoPanel* m_card;
    std::vector<Place> m_places;
    size_t m_chosen = 0;
};
