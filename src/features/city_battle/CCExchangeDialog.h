// Asks how much the player wants to buy for his score.
#pragma once
#include "ui/Dialog.h"

class AmountInput;

// Goods are sold in lots of one or more pieces.
struct ExchangeOffer {
    const char* titleKey;
    std::string name;
    int price = 1, quantity = 1;    // of one lot
    std::optional<int64_t> room{};  // how much more the player can hold

    int64_t lotsFor(int64_t score) const { return price > 0 ? score / price : 0; }
    std::string summary(int64_t lots) const {
        return game_str("cities.battle.text96", lots * price, name, lots * quantity);
    }
};

class CCExchangeDialog : public Dialog {
public:
    CCExchangeDialog(ExchangeOffer offer, Callback<int> chosen);  // `chosen` gets the number of lots

private:
    void followScore(float = 0);

    const ExchangeOffer m_offer;
    AmountInput* m_lots;
};
