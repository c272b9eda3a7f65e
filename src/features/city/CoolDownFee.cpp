#include "features/city/CoolDownFee.h"

#include "app/GlobelValue.h"
#include "net/messages/city_life.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"

void payCoolDown(Widgets* screen, const CoolDownFee& fee, Callback<> goOn) {
    const bool isAsked = !GlobelValue::isHasCostNotice[fee.notice];
    const auto paid = [=] {
        if (isAsked) return;
        CCNoticeLayer::sharedNoticeLayer()->showCostMsg(fee.paid, fee.gold, {400, 200});
        goOn();
    };
    const auto pay = [=] {
        if (int64_t(GlobelValue::charInfo.gold) < fee.gold) return toast(game_str(fee.tooPoor), Red);
        screen->request(Protocol::Packet_C2S_DeleteCDTime{fee.kind}, {S_2_C_DELETE_CD_TIME}, paid);
    };
    screen->askOnce(fee.notice, pay)->costNoticeExt(fee.question, fee.gold);
}
