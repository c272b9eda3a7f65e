/*
 * Shows five rewards, a button that opens the recharge and one that claims the rewards. The global
 * status is read twice: in the constructor, for the claim button's label and whether it is
 * enabled, and again on the press, where it decides whether a request is sent.
 */
#include "features/shops/vip/FirstRechargeDialog.h"

#include "config/lookups/entries.h"
#include "features/recharge/CCRechargeManage.h"
#include "net/messages/character.h"
#include "net/messages/recharge.h"
#include "state/activities.h"
#include "ui/CDialogButtonWidget.h"

static const Opens<FirstRechargeDialog> NAMELESS;

namespace {
enum FirstPayStatus : uint32_t { DueByTotal = 1, Due = 2, Taken = 3 };
}

FirstRechargeDialog::FirstRechargeDialog() {
    addSprite(this, "UI/a/a422.png", {400, 240}, Middle, 1);
    reorderChild(addLabel(this, game_str("dialog.firstRecharge.text1"), {500, 380}, Straw, 18), 2);
    reorderChild(addLabel(this, game_str("dialog.firstRecharge.text2"), {500, 360}, Straw, 18), 3);

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    const auto addButton = [&](const char* key, float y, Callback<CCObject*> pressed) {
        auto* button = add(menu, CDialogButtonWidget::getSButtonItem({"c47", 3}, game_str(key), 18), {430, y});
        button->setCallback(std::move(pressed));
        return button;
    };
    const bool isTaken = G::s_firstPay.status == FirstPayStatus::Taken;
    addButton(isTaken ? "dialog.maintask.label8" : "dialog.maintask.label5", 128, [this] {
        menuDrawRewardCallBack();
    })->setEnabled(!isTaken);
    addButton("pay.text8", 318, [this] { CCRechargeManage::recharge({}, {this, &Dialog::menuCloseCallback}); });

    for (const int place : {0, 1, 2}) {
        const CCXMLData item = CCDataTools::getItemInfo(380 + place);
        addReward(place, "Image/" + item.text("icon"), "dialog.firstRecharge.text3", item.text("name"), Red);
    }
    addReward(3, "Image/jl002.jpg", "dialog.challenge.text30", "100000", Yellow);
    addReward(4, "Image/jl003.jpg", "dialog.challenge.text31", "100000", Yellow);
}

void FirstRechargeDialog::addReward(int place, const std::string& picture, const char* key, const std::string& text,
                                    ccColor3B color) {
    // The icons stand 100 apart, from x = 300 for place 0 to x = 700 for place 4, and their z
    // order rises with the place from 4 to 8.
    CCSprite* icon =
        addPicture(this, picture, {.scale = 0.8f, .at = CCPoint{float(300 + 100 * place), 210}, .z = 4 + place});
    addLabel(icon, game_str(key), {middle(icon).x, -10}, Yellow, 18);
    addLabel(icon, text, {middle(icon).x, -30}, color, 18);
}

void FirstRechargeDialog::menuDrawRewardCallBack() {
    const uint32_t status = G::s_firstPay.status;
    const bool hasPaid = G::accinfo.rechargeTotal >= 100;
    // Due passes whatever the total is, while DueByTotal also needs a total of at least 100, so 99
    // is refused. Taken and unknown values are refused too.
    if (status != FirstPayStatus::Due && !(status == FirstPayStatus::DueByTotal && hasPaid))
        return tell(game_str("dialog.firstRecharge.text4"), OneLine, 60);
    // The dialog doesn't wait for a reply. Its removal comes last, since it may be destroyed by
    // that and its members must not be used afterwards.
    Protocol::send(Protocol::Packet_C2S_OnlineRewardFirstPay());
    removeFromParent();
}
