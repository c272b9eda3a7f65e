// Shows goods, and a card that describes the selected one. The player can buy each of them once.
#pragma once
#include "net/messages/shops.h"
#include "state/Reward.h"
#include "ui/Widgets.h"

class ItemInfoPanel;

class ShopShelf : public CCNode, public Widgets {
public:
    struct Good {
        int ident, price;
        Reward reward;
        int number;  // the amount on the card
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

    // Replaces the goods. If `describe` returns nothing for an entry, its place stays empty. The selected item stays
    // selected if it is among the new goods.
    void fill(const std::vector<Protocol::ShopItemInfo>& entries, Describe describe);
    const Good* chosenForSale() const;
    // Remembers which of the current goods the player has ordered.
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
    void updateLeftTime(float);

    CCSprite* m_back;
    CCMenu* m_menu;
    CCLabel* m_countdown;
    ItemInfoPanel* m_card;
    std::vector<Place> m_places;
    size_t m_chosen = 0;
};
