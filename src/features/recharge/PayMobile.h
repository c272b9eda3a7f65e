// The payment form. The player selects an amount. For a phone card, he also enters its number and password.
#pragma once
#include "features/recharge/PayWindow.h"
#include "ui/DoubleTap.h"

class PayMobile : public PayWindow {
public:
    // `amounts` is the reply of the payment service about this kind of card.
    PayMobile(int cardKind, const std::string& amounts);

    // The phone card that the player has last tried to submit. The next form shows it again. Never log it, and never
    // save it on the device.
    static inline std::string szcardid, szcardpw, szcardamount;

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
    static inline bool s_isSubmitting = false;  // true while a card is being submitted, maybe by a form that has closed
};
