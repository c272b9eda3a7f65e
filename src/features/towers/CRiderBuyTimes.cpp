#include "features/towers/CRiderBuyTimes.h"

#include "features/towers/CRiderLayer.h"
#include "net/messages/character.h"
#include "ui/AmountBox.h"

static int affordableShakes() {
    constexpr int most = 99999;  // ends the loop below if the slot machine is free
    int64_t gold = G::charInfo.gold;
    int bought = 0;
    while (bought < most && (gold -= CRiderLayer::nextPrice(bought)) >= 0) ++bought;
    return CRiderLayer::freeShakesLeft() + bought;
}

CRiderBuyTimes::CRiderBuyTimes(Callback<int> start) {
    const auto build = [this, start] {
        CCLabel* notice = addMultiLineLabel(this, "", {505, 200}, {160, 315}, {0, 128, 0}, AlignCentre, 15, TopLeft);
        const auto showCost = [notice](int times) {
            int64_t gold = 0;
            for (int i = 0; i < times - CRiderLayer::freeShakesLeft(); ++i) gold += CRiderLayer::nextPrice(i);
            notice->setString(game_str("rider.label.autoJoyStickNotice", times, gold));
        };
        addAmountBox(*this, {.most = affordableShakes(), .check = AmountInput::EachFrame}, showCost, start)
            ->inOldStyle(160)
            ->set(std::max(1, CRiderLayer::freeShakesLeft()));
    };
    buildWith({"UI/a/a145.png", "UI/a/a318.png"}, build, [this] { giveUp(100); });
}
