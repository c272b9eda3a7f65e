#include "features/city/CoolDownFee.h"

#include "app/GlobelValue.h"
#include "net/messages/character.h"
#include "ui/CCOKDialog.h"

void payCoolDown(Widgets* screen, const CoolDownFee& fee, Callback<> goOn) {
    const bool isAsked = !GlobelValue::isHasCostNotice[fee.notice];
    const auto pay = [=] {
        if (int64_t(GlobelValue::charInfo.gold) < fee.price()) return fee.tooPoor();
        fee.pay();
        if (!isAsked) goOn();
    };
    const int64_t price = fee.price();
    screen->askOnce(fee.notice, pay, {.z = fee.z, .checkBox = "", .spent = {fee.paid, price, fee.paidAt}})
        ->costNoticeExt(fee.question, price);
}
