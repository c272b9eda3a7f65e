/*
 * Checks the player's gold against the current price, pays or reports the lack, and goes on only
 * if no question was needed.
 */
#include "features/city/CoolDownFee.h"

#include "net/messages/character.h"
#include "ui/CCOKDialog.h"

void payCoolDown(Widgets* screen, const CoolDownFee& fee, Callback<> goOn) {
    // Read before asking, so switching the question off in this box doesn't change what follows
    // this payment.
    const bool isAsked = !G::isHasCostNotice[fee.notice];
    const auto pay = [=] {
        if (int64_t(G::charInfo.gold) < fee.price()) return fee.tooPoor();
        fee.pay();
        if (!isAsked) goOn();
    };
    const int64_t price = fee.price();
    screen->askOnce(fee.notice, pay, {.z = fee.z, .checkBox = "", .spent = {fee.paid, price, fee.paidAt}})
        ->costNoticeExt(fee.question, price)
        ->whilePriced(fee.price, [=] { payCoolDown(screen, fee, goOn); });
}
