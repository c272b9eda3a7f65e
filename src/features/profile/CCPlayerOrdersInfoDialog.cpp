/*
 * Displays the stock of orders and the time left after a battle, and sells two things: more orders
 * and an end to the wait. The time is read from `G::charTimeInfo` on every tick of a one-second
 * timer, so the dialog keeps no countdown of its own. Both sales take the same path: test the
 * conditions, ask for consent with the price, then send a request.
 */
#include "features/profile/CCPlayerOrdersInfoDialog.h"

#include "features/city/BeforeBattle.h"
#include "net/messages/city_life.h"
#include "state/CCDataUitls.h"
#include "state/character.h"
#include "state/general_growth.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/Countdown.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"

using namespace Protocol;

static const Opens<CCPlayerOrdersInfoDialog> NAMELESS;

static int32_t restLeft() { return int32_t(G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].left()); }
static int32_t restPrice() { return CCDataUitls::killCDGold(Packet_C2S_DeleteCDTime::Battle, restLeft()); }
// The cap is 100 plus 4 for each point in skill 41, so 5 points give 120. Points are read as a
// signed 16-bit number and a negative one counts as 0: 65535 becomes -1 and leaves the cap at 100.
static int orderCap() {
    constexpr int moreOrders = 41;
    for (const auto& skill : G::s_loadMasterInfo.skills)
        if (skill.skillId == moreOrders) return 100 + 4 * std::max<int>(0, int16_t(skill.points));
    return 100;
}

CCPlayerOrdersInfoDialog::CCPlayerOrdersInfoDialog() {
    addSprite(this, "UI/a/a120.png", {400, 300});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1000);
    addTextBtn(menu, {0, "c52", "", {760, 380}}, {this, &CCPlayerOrdersInfoDialog::menuCloseCallback});
    m_clearButton = addTextBtn(menu, {1, {"c54_1_1.png", "c54_2_2.png"}, "", {105, 310}},
                               {this, &CCPlayerOrdersInfoDialog::clearCoolDown});
    const CCSize size = m_clearButton->getContentSize();
    m_badge = addSpriteFrame(m_clearButton, "c09_1.png", {size.width - 10, size.height - 10});
    addSpriteFrame(m_clearButton, "d609.png", middle(m_clearButton));
    addLabel(this, game_str("playerinfo.order.text1"), {105, 260}, Straw);
    m_coolDown = addNumber(this, {105, 240}, Middle, {51, 204, 255});
    CCLabel* caption = addLabel(this, game_str("playerinfo.order.text2"), {200, 305}, Straw, 20);
    // The position depends on the caption's measured width, so a longer translation pushes the
    // number to the right.
    auto* count = addNumber(this, {200 + middle(caption).x, 305}, LeftMiddle, Straw);
    count->setScale(1.1f);
    keepText(count, [] { return outOf(G::charInfo.orders, orderCap()); });
    addTextBtn(menu, {2, "c57", "playerinfo.order.text3", {400, 300}, Straw, 20},
               {this, &CCPlayerOrdersInfoDialog::buy});
    // The timer first fires after a second, so fill in the time and the button's state now.
    updateInfo();
    schedule(&CCPlayerOrdersInfoDialog::updateInfo, 1);
}

void CCPlayerOrdersInfoDialog::updateInfo(float) {
    const int32_t left = restLeft();
    m_coolDown->setString(countdownText(left));
    m_clearButton->setEnabled(left > 0);
    m_badge->setVisible(left > 0);
}

// The wait can run out while the question is open, so `agreed` tests it again and then just
// refreshes the display. It also compares the gold with the price of that moment, which may differ
// from the price first shown.
void CCPlayerOrdersInfoDialog::clearCoolDown() {
    if (restLeft() <= 0) return;
    const auto agreed = [this] {
        if (restLeft() <= 0) return updateInfo();
        if (int64_t(G::charInfo.gold) < restPrice()) return refuse("playerinfo.buyorder.error2");
        request(Packet_C2S_DeleteCDTime{Packet_C2S_DeleteCDTime::Battle}, {S_2_C_DELETE_CD_TIME},
                [this] { updateInfo(); });
    };
    const int32_t price = restPrice();
    askOnce(CostNotice::BattleCoolDown, agreed, {.z = 150, .spent = {"sysset.notice.text15", price}})
        ->costNotice(price)
        ->whilePriced(restPrice, {this, &CCPlayerOrdersInfoDialog::clearCoolDown});
}

// The first test that fails decides the message. The limit of 999 is separate from `orderCap`,
// which is for display: 130 orders under a cap of 120 still pass here.
void CCPlayerOrdersInfoDialog::buy() {
    if (G::charInfo.orders > 999) return refuse("playerinfo.buyorder.error1");
    if (!G::isCanBuyOrder()) return toast(game_str("playerinfo.buyorder.error4"), Red);
    const int64_t price = BeforeBattle::orderPrice();
    if (G::charInfo.gold < price) return refuse("playerinfo.buyorder.error2");
    const auto agreed = [this] {
        request(Packet_C2S_BuyMilitryOrders(), {S_2_C_BUY_MILITYORDER_RES}, &CCPlayerOrdersInfoDialog::bought);
    };
    askOnce(CostNotice::MilitaryOrder, agreed, {.z = 150})
        ->buyNotice("playerinfo.order.text41", price)
        ->whilePriced(BeforeBattle::orderPrice, {this, &CCPlayerOrdersInfoDialog::buy});
}
// A result of 0 means success. `isCanBuyOrder` is asked again after the purchase, because this one
// may have been the last that was allowed.
void CCPlayerOrdersInfoDialog::bought() {
    if (G::buyOrderRes.result != 0) return refuse("playerinfo.buyorder.error3");
    if (G::isCanBuyOrder())
        toast(game_str("playerinfo.buyorder.error5"));
    else
        toast(game_str("playerinfo.buyorder.error4"), Red);
}
