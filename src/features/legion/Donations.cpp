#include "features/legion/Donations.h"

#include "config/lookups/progress.h"
#include "features/legion/Legion.h"
#include "net/messages/character.h"
#include "state/legion.h"
#include "ui/AmountInput.h"

using namespace Protocol;

CCCropsDonationDialog::CCCropsDonationDialog(Callback<int> onDonateOk) {
    const float top = 240 + middle(addSprite(this, "UI/a/a145.png", {400, 240})).y;
    addLabel(this, game_str("dialog.cg.text14"), {400, top - 12}, Straw, 14);
    addSprite(this, "UI/a/a318.png", {290, 260});
    CCLabelBMFont* chosen = addNumber(this, {290, 260});
    chosen->setScale(1.2f);
    chosen->setColor(Straw);
    CCLabel* caption = addLabel(this, game_str("dialog.cg.text15"), {240, 220}, Straw);
    CCLabelBMFont* total = addNumber(this, {240 + middle(caption).x, 220}, LeftMiddle);
    total->setColor(Straw);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    AmountInput* amount =
        addAmountInput(this, {.step = 100}, [chosen](int value) { chosen->setString(to_str(value)); });
    amount->addSteps(menu, {460, 260}, {535, 260});
    amount->addButton(menu, {AmountInput::Most, "c62", "dialog.cg.text16", {620, 260}, White});
    addTextBtn(menu, {0, "c47", "dialog.cg.text4", {320, 160}, White}, [=, this] {
        menuCloseCallback();
        onDonateOk(amount->value());
    });
    addTextBtn(menu, {0, "c47", "dialog.cg.text5", {480, 160}, White}, {this, &Dialog::menuCloseCallback});

    request(
        Packet_C2S_PerDayContribute(), {S_2_C_PER_DAY_CONTRIBUTE},
        [=] {
            const int64_t limit = 200 * G::mainLevel(), donated = G::perDatContribute.donated;
            total->setString(outOf(donated, limit));
            amount->setMost(int32_t(std::max<int64_t>(0, limit - donated)));
            amount->set(0);
        },
        Quietly);
}

static int dailyGoldLimit() { return CCDataTools::getVipConfig(G::charInfo.vipLevel).number("pay"); }

int getNeedMaxGold(int techId) {
    constexpr uint32_t leading = 19;
    const auto& all = G::cropsTech.technologies;
    const auto tech = std::ranges::find(all, uint32_t(techId), &CropsTechnology::id);
    const auto leader = std::ranges::find(all, leading, &CropsTechnology::id);
    if (tech == all.end() || leader == all.end()) return 0;
    const int64_t level = tech->level, cap = tech == leader ? 100 : std::min(leader->level, 0xffffu);
    if (level >= cap) return 0;
    const int64_t needed = 20000 * (cap - level) * (level + cap - 1) / 2 + 1 - tech->progress;
    constexpr int worth = CCGoldCropsDonationDialog::GoldIsWorth;
    return int(std::max<int64_t>(
        0, std::min((needed + worth - 1) / worth, dailyGoldLimit() - int64_t(G::perDatContribute.gold))));
}

CCGoldCropsDonationDialog::CCGoldCropsDonationDialog(int techId, Callback<int> onDonateOk) : Dialog(0, 110) {
    CCSprite* back = addSprite(this, "UI/a/a145.png", {400, 240}, Middle, 101);
    addSprite(back, "UI/a/a318.png", {150, 170}, Middle, 10);
    const auto addText = [&](const std::string& text, float width, CCPoint at, ccColor3B color) {
        return addMultiLineLabel(this, text, {width, 20}, at, color, AlignLeft, 18, BottomLeft);
    };
    addText(game_str("dialog.cg.text31"), 300, {350, 352}, Yellow);
    CCLabel* conversion = addText("", 500, {200, 318}, Yellow);
    CCLabel* today = addText(game_str("dialog.cg.text34", "0/100"), 300, {250, 218}, {0, 128, 0});
    auto* menu = add(this, make<MyMenu>(), {}, 102);
    m_amount = addAmountInput(
        this,
        {.most = getNeedMaxGold(techId), .step = 10, .check = AmountInput::AfterTyping, .repeats = true, .heldStep = 1},
        [conversion](int gold) {
            conversion->setString(game_str("dialog.cg.text33", gold, int64_t(gold) * GoldIsWorth));
        });
    m_amount->addField(back, {.at = {150, 170}, .touchArea = {50, 150, 250, 50}, .size = 26, .most = 10}, White, 11);
    m_amount->addSigns(menu);
    m_amount->set(0);
    const auto makeSure = [=, this] {
        menuCloseCallback();
        onDonateOk(m_amount->value());
    };
    placeCaption(addTextBtn(menu, {0, "c47", "seatrade.sure", {300, 180}, White}, makeSure), {60, 27});
    placeCaption(addTextBtn(menu, {0, "c47", "seatrade.nosure", {500, 180}, White}, {this, &Dialog::menuCloseCallback}),
                 {60, 27});
    addTextBtn(menu, {0, "c52", "", {650, 360}}, {this, &Dialog::menuCloseCallback});

    request(
        Packet_C2S_PerDayContribute(), {S_2_C_PER_DAY_CONTRIBUTE},
        [=, this] {
            today->setString(game_str("dialog.cg.text34", outOf(G::perDatContribute.gold, dailyGoldLimit())));
            m_amount->setMost(getNeedMaxGold(techId));
        },
        Quietly);
}
