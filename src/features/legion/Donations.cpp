/*
 * Builds the two dialogs for donating to the legion, one for the ordinary donation and one for
 * gold that goes to a technology. Both have an amount box whose callback updates the text above
 * it, and both ask the server what the player has already given today. The reply then sets the
 * highest amount that he can still donate. For gold, getNeedMaxGold also takes into account how
 * much the technology can still use.
 */
#include "features/legion/Donations.h"

#include "config/lookups/progress.h"
#include "features/legion/Legion.h"
#include "net/messages/character.h"
#include "state/legion.h"
#include "ui/AmountBox.h"

using namespace Protocol;

CCCropsDonationDialog::CCCropsDonationDialog(Callback<int> onDonateOk) {
    CCLabelBMFont* chosen = addNumber(this, {290, 260});
    chosen->setScale(1.2f);
    chosen->setColor(Straw);
    CCLabel* caption = addLabel(this, game_str("dialog.cg.text15"), {240, 220}, Straw);
    CCLabelBMFont* total = addNumber(this, {240 + middle(caption).x, 220}, LeftMiddle);
    total->setColor(Straw);
    // Captures the label's pointer by value, because the amount box still calls this after the
    // constructor has returned.
    const auto showChosen = [chosen](int value) { chosen->setString(to_str(value)); };
    AmountInput* amount =
        addAmountBox(*this, {.step = 100}, showChosen, std::move(onDonateOk))->titled("dialog.cg.text14", 260);

    request(
        Packet_C2S_PerDayContribute(), {S_2_C_PER_DAY_CONTRIBUTE},
        [=] {
            const int64_t limit = 200 * G::mainLevel(), donated = G::perDatContribute.donated;
            total->setString(outOf(donated, limit));
            // At level 30 the limit is 6000, so 1000 already donated leaves 5000. The lower bound
            // keeps the amount from going negative if more than the limit has been donated.
            amount->setMost(int32_t(std::max<int64_t>(0, limit - donated)));
            amount->set(0);
        },
        Quietly);
}

// `pay` is the gold that a VIP level needs. It is also the most gold that a player of this level can donate in a day.
static int dailyGoldLimit() { return CCDataTools::getVipConfig(G::charInfo.vipLevel).number("pay"); }

int getNeedMaxGold(int techId) {
    constexpr uint32_t leading = 19;
    const auto& all = G::cropsTech.technologies;
    const auto tech = std::ranges::find(all, uint32_t(techId), &CropsTechnology::id);
    const auto leader = std::ranges::find(all, leading, &CropsTechnology::id);
    if (tech == all.end() || leader == all.end()) return 0;
    // Other technologies can't rise above the level of the leading one, which itself stops at 100.
    // Limiting the level to 0xffff keeps the product below within 64 bits.
    const int64_t level = tech->level, cap = tech == leader ? 100 : std::min(leader->level, 0xffffu);
    if (level >= cap) return 0;
    // Each level n costs 20000 * n, and this adds up the levels from the current one to cap - 1.
    // From level 3 to 5 that is 60000 + 80000 = 140000. One point is added, and the progress
    // already made is subtracted.
    const int64_t needed = 20000 * (cap - level) * (level + cap - 1) / 2 + 1 - tech->progress;
    constexpr int worth = CCGoldCropsDonationDialog::GoldIsWorth;
    // Rounds up to whole gold, then takes what is left of the daily limit if that is less. The
    // result is 0 if the limit has been used up.
    return int(std::max<int64_t>(
        0, std::min((needed + worth - 1) / worth, dailyGoldLimit() - int64_t(G::perDatContribute.gold))));
}

CCGoldCropsDonationDialog::CCGoldCropsDonationDialog(int techId, Callback<int> onDonateOk) {
    const auto addText = [&](const std::string& text, float width, CCPoint at, ccColor3B color) {
        return addMultiLineLabel(this, text, {width, 20}, at, color, AlignLeft, 18, BottomLeft);
    };
    addText(game_str("dialog.cg.text31"), 300, {350, 352}, Yellow);
    CCLabel* conversion = addText("", 500, {200, 318}, Yellow);
    CCLabel* today = addText(game_str("dialog.cg.text34", "0/100"), 300, {250, 218}, {0, 128, 0});
    const auto convert = [conversion](int gold) {
        conversion->setString(game_str("dialog.cg.text33", gold, int64_t(gold) * GoldIsWorth));
    };
    const AmountInput::Rules rules{
        .most = getNeedMaxGold(techId), .step = 10, .check = AmountInput::AfterTyping, .repeats = true, .heldStep = 1};
    AmountInput* amount =
        addAmountBox(*this, rules, convert, std::move(onDonateOk))->inOldStyle(180, AmountBox::WhiteField);
    amount->set(0);

    request(
        Packet_C2S_PerDayContribute(), {S_2_C_PER_DAY_CONTRIBUTE},
        [=] {
            today->setString(game_str("dialog.cg.text34", outOf(G::perDatContribute.gold, dailyGoldLimit())));
            // The first maximum was worked out from the gold known when the dialog opened. The
            // reply updates that number, so work it out again.
            amount->setMost(getNeedMaxGold(techId));
        },
        Quietly);
}
