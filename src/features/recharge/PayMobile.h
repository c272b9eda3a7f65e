// The form that ends a purchase: an amount, and for a phone card its number and password.
#pragma once
#include "features/recharge/PayWindow.h"
#include "ui/DoubleTap.h"

class PayMobile : public PayWindow {
public:
    // `amounts` is what the pay service has answered for this kind of card.
    PayMobile(int cardKind, const std::string& amounts);

    // The card that was submitted last, for the next form. It stays in memory and is written nowhere.
    static inline std::string szcardid, szcardpw;

private:
    void readAmounts(const std::string& reply);
    void addCardFields(float left);
    void choose(int amount);
    void submit();
    void submitCard();

    const int m_cardKind;
    std::vector<std::string> m_amounts, m_amountTexts;
    std::string m_amount;
    CCLabel* m_amountLabel;
    DoubleTap m_orders{1};
    MyText *m_number = nullptr, *m_password = nullptr;
    static inline bool s_isSubmitting = false;  // also from a form that has been closed
};
