#include "features/city/CoolDownFee.h"

#include "app/GlobelValue.h"
#include "net/messages/character.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"

void payCoolDown(Widgets* screen, const CoolDownFee& fee, Callback<> goOn) {
    const bool isAsked = !GlobelValue::isHasCostNotice[fee.notice];
    const auto pay = [=] {
        const int64_t gold = fee.price();
        if (int64_t(GlobelValue::charInfo.gold) < gold) return fee.tooPoor();
        fee.pay();
        if (isAsked) return;
        CCNoticeLayer::sharedNoticeLayer()->showCostMsg(fee.paid, gold, fee.paidAt);
        goOn();
    };
    screen->askOnce(fee.notice, pay, {.z = fee.z, .checkBox = ""})->costNoticeExt(fee.question, fee.price());
}
