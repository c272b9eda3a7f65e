/*
 * Runs each step before a battle with the rest of the work passed along as `then`. If a step has
 * nothing to ask, `then` runs at once, otherwise it runs from the callback of a box or of a server
 * reply. Both purchases go through `pay`. Prices are passed as functions, because the remaining
 * time and the number of orders can change while a box is open. The lambdas copy what they
 * capture, so they don't depend on the caller's `manner` staying alive.
 */
#include "features/city/BeforeBattle.h"

#include <algorithm>

#include "config/numberedKey.h"
#include "net/messages/city_life.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "state/character.h"
#include "state/generals.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

CCOKDialog* BeforeBattle::pay(Widgets* screen, std::optional<CostNotice> notice, std::function<int64_t()> price,
                              const char* tooPoorKey, const char* paidKey, Callback<> then, BoxOrders orders,
                              CCPoint toldAt) {
    // The price is calculated again when the player agrees, so his gold is compared with the
    // current price and not with the one in the box. Gold equal to the price is enough.
    const auto agreed = [=] {
        if (int64_t(G::charInfo.gold) < price()) return screen->tell(game_str(tooPoorKey), OneLine, orders.tooPoor);
        then();
    };
    return notice ? screen->askOnce(*notice, agreed, {.z = orders.question, .spent = {paidKey, price(), toldAt}})
                  : screen->ask(Callback<>(agreed), orders.question);
}

void BeforeBattle::endCoolDown(Widgets* screen, Callback<> then, const Manner& manner) {
    const auto left = [] { return int32_t(G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].left()); };
    // Follows the remaining time, so each call can give another price.
    const auto price = [=] { return CCDataUitls::killCDGold(Packet_C2S_DeleteCDTime::Battle, left()); };
    if (left() <= 0) return then();
    const auto paid = [=] {
        if (left() <= 0) return then();  // the cool-down has ended while the box was open
        // No callback waits for the reply. `then` continues as soon as the request has been made.
        screen->request(Packet_C2S_DeleteCDTime{Packet_C2S_DeleteCDTime::Battle}, {S_2_C_DELETE_CD_TIME});
        then();
    };
    pay(screen, CostNotice::BattleCoolDown, price, "playerinfo.buyorder.error2", "sysset.notice.text15", paid, {60, 60},
        manner.toldAt)
        ->costNoticeExt("lk.attack.error1", price())
        ->whilePriced(price, [=] { endCoolDown(screen, then, manner); });
}

int64_t BeforeBattle::orderPrice() { return G::s_getDiscountedValue(Discount::MilitaryOrder, G::getBuyOrderCost()); }
void BeforeBattle::buyOrder(Widgets* screen, bool alwaysAsks, Callback<> then, const Manner& manner) {
    if (!G::isCanBuyOrder()) return refuse("playerinfo.buyorder.error4");
    // The flag is true if the player has switched the question off.
    const bool isAsked = alwaysAsks || !G::isHasCostNotice[CostNotice::MilitaryOrder];
    // With `alwaysAsks`, `isAsked` is true, so `hurries` is false whatever `manner` says.
    const bool hurries = manner.hurriesUnasked && !isAsked;
    // If another purchase is unanswered, do nothing. The callback of that purchase runs when the answer arrives.
    if (!hurries && screen->isAsking(S_2_C_BUY_MILITYORDER_RES)) return;
    const auto bought = [=] {
        if (G::buyOrderRes.result != 0)
            return screen->tell(game_str("playerinfo.buyorder.error3"), OneLine, manner.refusalZ);
        if (manner.boughtKey) screen->tell(game_str(manner.boughtKey), OneLine, 60);
        // When hurrying, `paid` has already called `then`, and a second call would start the
        // battle twice.
        if (!hurries) then();
    };
    // True if an order has arrived since the player was asked, for example because a new day has begun.
    const auto hasArrived = [before = G::charInfo.orders] { return G::charInfo.orders > before; };
    // A price of 0 lets the gold check in `pay` pass, so that `paid` can go on with the order that
    // has arrived, without buying another.
    const auto price = [hasArrived] { return hasArrived() ? 0 : orderPrice(); };
    const auto paid = [=] {
        if (hasArrived()) return then();
        screen->request(Packet_C2S_BuyMilitryOrders{}, {S_2_C_BUY_MILITYORDER_RES}, Callback<>(bought), manner.buying);
        if (hurries) then();
    };
    pay(screen, alwaysAsks ? std::nullopt : std::optional(CostNotice::MilitaryOrder), price,
        "playerinfo.buyorder.error2", "sysset.notice.text19", paid, {150, 150}, manner.toldAt)
        ->buyNoticeExt("lk.attack.error2", "playerinfo.order.text41", price())
        ->whilePriced(price, [=] { buyOrder(screen, alwaysAsks, then, manner); });
}

// At level 15 this is false even with 0 soldiers. From level 16 on, only the number of soldiers
// counts.
bool BeforeBattle::lacksSoldiers() { return G::mainLevel() >= 16 && G::charInfo.soldiers == 0; }
void BeforeBattle::checkSoldiers(Widgets* screen, bool offersDraft, Callback<> then, const Manner& manner) {
    if (!lacksSoldiers()) return then();
    CCOKDialog* warning = screen->ask(std::move(then), 150)->setStr(game_str(manner.noSoldiersKey));
    // The z-order is copied, since the box is answered long after this function has returned.
    if (offersDraft) warning->setOnCancel([z = manner.draftZ] { CCDialogBase1::openTab(Tab::Draft, z); });
}
bool BeforeBattle::lacksEquipment() {
    if (G::mainLevel() < 60 || G::isHasCostNotice[CostNotice::BareGenerals]) return false;
    const Protocol::Formation_Info* formation = CCDataTools::getFormationInUse();
    // Without a formation in use, the result is false. One general without items is enough to make
    // it true.
    return formation && std::ranges::any_of(formation->places, [](const auto& place) {
               return G::getGeneralItems(place.generalId).empty();
           });
}
void BeforeBattle::tellRefusal(Widgets* screen) {
    // The reason is part of the text key, so reason 3 shows `battle.failed.text3`.
    screen->tell(game_str(numberedKey("battle.failed.text%d", G::battleFailed.reason)), OneLine, 100);
}
