#include "features/towers/CRiderBuyTimes.h"

#include "net/messages/character.h"
#include "ui/AmountInput.h"

namespace {
enum TimesButton { StartShaking, CancelShaking };
}

static int affordableShakes() {
    constexpr int most = 99999;  // where they cost nothing
    int64_t gold = G::charInfo.gold;
    int bought = 0;
    while (bought < most && (gold -= CRiderLayer::nextPrice(bought)) >= 0) ++bought;
    return CRiderLayer::freeShakesLeft() + bought;
}

CRiderBuyTimes::CRiderBuyTimes(CRiderLayer* owner) : m_owner(owner) {
    buildWith({"UI/a/a145.png", "UI/a/a318.png"}, {this, &CRiderBuyTimes::build}, [this] { giveUp(100); });
}

void CRiderBuyTimes::build() {
    addSprite(addSprite(this, "UI/a/a145.png", {400, 240}, Middle, 101), "UI/a/a318.png", {150, 170}, Middle, 10);
    auto* menu = add(this, make<MyMenu>(), {}, 102);
    m_amount = addAmountInput(this, {.most = affordableShakes(), .check = AmountInput::EachFrame},
                              {this, &CRiderBuyTimes::showCost});
    m_amount->addSigns(menu);
    placeCaption(addTextBtn(menu, {StartShaking, "c47", "seatrade.sure", {300, 160}, White}), {60, 27});
    placeCaption(addTextBtn(menu, {CancelShaking, "c47", "seatrade.nosure", {500, 160}, White}), {60, 27});
    addTextBtn(menu, {CancelShaking, "c52", "", {650, 360}});
    m_amount->addField(this, {.at = {168, 260}, .touchArea = {168, 265, 250, 35}, .anchor = BottomLeft, .size = 26},
                       {198, 195, 117}, 110);
    m_notice = addMultiLineLabel(this, "", {505, 200}, {160, 315}, {0, 128, 0}, AlignCentre, 15, TopLeft);
    reorderChild(m_notice, 110);
    m_amount->set(std::max(1, CRiderLayer::freeShakesLeft()));
}

void CRiderBuyTimes::showCost(int times) {
    int64_t gold = 0;
    for (int i = 0; i < times - CRiderLayer::freeShakesLeft(); ++i) gold += CRiderLayer::nextPrice(i);
    m_notice->setString(game_str("rider.label.autoJoyStickNotice", times, gold));
}

void CRiderBuyTimes::OnClick(int tag) {
    if (tag == StartShaking && m_owner) m_owner->startRun(m_amount->value());
    removeFromParent();
}
