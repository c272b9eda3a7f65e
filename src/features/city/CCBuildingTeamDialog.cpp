/*
 * Shows a grid of buttons, one for each kind of wait, and rewrites their lowest line every second
 * from the global timers. A slot number ties everything together: it is the tag of the button, the
 * index into `m_rows` and the argument of `waitOf`, `endOfWait` and `priceOfWait`. Depending on
 * the slot and its wait, a tap harvests, offers to end the wait for gold, opens a tab or offers
 * another builder. The replies lead back to `updateTimer`, which reads the state afresh, so the
 * rows keep no copy of it.
 */
#include "features/city/CCBuildingTeamDialog.h"

#include "features/city/Harvest.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/city.h"
#include "state/PlayerQueries.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"

using namespace Protocol;

static const Opens<CCBuildingTeamDialog> NAMELESS;

// The pictures and text keys of a row. `spent` may be null, as for the research, which can't be
// used up. `addRow` then sets an empty text.
struct CCBuildingTeamDialog::Look {
    const char *icon, *name, *ready, *spent;
    ccColor3B spentColor = Amber;
};

namespace {

// Slots 2 and 3 aren't used. The eight builders take the slots 5 to 12.
enum WorkSlot { LevySlot, ResearchSlot, HarvestSlot = 4, FirstBuilderSlot };
constexpr ccColor3B WaitingBlue{51, 204, 255};

// Returns a reference to the global timer, so the caller sees its current state. Any slot below
// the builders that is neither levy nor research is read as the harvest.
const MarkedCoolDown& waitOf(int slot) {
    using Timers = Packet_S2C_CharTimeInfo;
    if (slot >= FirstBuilderSlot) return G::buildTime.builders[size_t(slot - FirstBuilderSlot)];
    return G::charTimeInfo[slot == LevySlot       ? Timers::Levy
                           : slot == ResearchSlot ? Timers::Technology
                                                  : Timers::Harvest];
}
// Don't call this for the harvest, which would be taken for the research. `OnClick` handles the
// harvest before it gets to `offerToEnd`. Slot 7 gives the builder with index 2.
Packet_C2S_DeleteCDTime endOfWait(int slot) {
    using Ending = Packet_C2S_DeleteCDTime;
    if (slot >= FirstBuilderSlot) return {Ending::Building, uint8_t(slot - FirstBuilderSlot)};
    return {slot == LevySlot ? Ending::Levy : Ending::Technology};
}
int64_t priceOfWait(int slot) {
    const int64_t gold = CCDataUitls::killCDGold(endOfWait(slot).kind, int32_t(waitOf(slot).left()));
    // The discount applies to the builders only. The other slots cost the full amount.
    return slot >= FirstBuilderSlot ? G::s_getDiscountedValue(Discount::BuildingCoolDown, gold) : gold;
}

}  // namespace

CCBuildingTeamDialog::CCBuildingTeamDialog() : m_menu(add(this, make<MyMenuNotPass>(), {}, 100)) {
    // Half the size of the background added to its centre gives its top right corner. The close
    // button and the title are placed from there.
    const CCPoint corner = CCPoint{400, 240} + middle(addSprite(this, "UI/a/a114.png", {400, 240}));
    addTextBtn(m_menu, {-1, "c52", "", corner - CCPoint{20, 15}}, {this, &Dialog::menuCloseCallback});
    addLabel(this, game_str("buildingteam.dialog.title"), {400, corner.y - 25}, Cream, 20);

    const int level = G::mainLevel();
    addRow(LevySlot, {"d363.png", "build.panel.text1", "build.panel.textfree1", "build.panel.textfree11"}, level >= 1);
    addRow(ResearchSlot, {"d364.png", "build.panel.text2", "build.panel.textfree2", nullptr}, level >= 9);
    addRow(HarvestSlot, {"d366.png", "build.panel.text5", "build.panel.textfree5", "build.panel.textfree15"},
           level >= 11);
    // All eight rows are built, even those beyond the limit of the VIP level, because
    // `updateTimer` writes to each of them. The surplus rows are only hidden.
    for (int builder = 0; builder < 8; ++builder)
        addRow(FirstBuilderSlot + builder,
               {"d367.png", "build.panel.text6", "build.panel.textfree6", "build.panel.textfree16", {255, 128, 0}},
               builder < CCDataUitls::getVipBuildTeamNum(G::charInfo.vipLevel));

    // `offerToEnd` sends its request without a callback, so its reply is handled here, however
    // often it comes.
    await(
        {S_2_C_DELETE_CD_TIME}, [this] { updateTimer(); }, EachTime);
    schedule(&CCBuildingTeamDialog::updateTimer, 1);
    updateTimer();
}

void CCBuildingTeamDialog::addRow(int slot, const Look& look, bool isShown) {
    // Five cells to a row. With 7 cells taken, the next button is at x = 120 + 140 * 2 = 400, y =
    // 360 - 128 = 232.
    const CCPoint at{float(120 + 140 * (m_cells % 5)), float(360 - 128 * (m_cells / 5))};
    // A hidden row takes no cell, so the next shown row moves into its place.
    m_cells += isShown;
    Row& row = m_rows[size_t(slot)];
    row.button = addTextBtn(m_menu, {slot, {"c54_2_2.png", "c54_1_1.png", "c54_1_1.png"}, "", at});
    row.button->setVisible(isShown);
    m_menu->reorderChild(row.button, slot + 2);
    const float x = middle(row.button).x;
    CCSprite* icon = addSpriteFrame(row.button, look.icon, middle(row.button));
    const auto [width, height] = icon->getContentSize();
    // The harvest has no badge, so its pointer stays null and both `show` methods must check it.
    if (slot != HarvestSlot) row.badge = addSpriteFrame(icon, "c09_1.png", {width - 10, height - 10});
    addLabel(row.button, game_str(look.name), {x, -6}, Cream, 18);
    // `ready`, `spent` and `countdown` share one place. `showWait` and `showFree` make sure that
    // only one of them can be read at a time.
    row.ready = addLabel(row.button, game_str(look.ready), {x, -24}, Leaf, 18);
    row.spent = addLabel(row.button, look.spent ? game_str(look.spent) : "", {x, -24}, look.spentColor, 18);
    row.countdown = addNumber(row.button, {x, -24});
    row.countdown->setScale(1.1f);
}

void CCBuildingTeamDialog::Row::showWait(const std::string& time, ccColor3B color, bool canBeEnded) {
    if (badge) badge->setVisible(true);
    countdown->setString(time);
    countdown->setColor(color);
    ready->setVisible(false);
    spent->setVisible(false);
    button->setEnabled(canBeEnded);
}
void CCBuildingTeamDialog::Row::showFree(bool isSpent, bool canBePressed) {
    if (badge) badge->setVisible(false);
    // The countdown is emptied instead of hidden, so `showWait` only has to set its text again.
    countdown->setString("");
    ready->setVisible(!isSpent);
    spent->setVisible(isSpent);
    button->setEnabled(canBePressed);
}

void CCBuildingTeamDialog::updateTimer(float) {
    const auto minutes = [](int slot) { return CCDataUitls::getTimeMiniteStr(int32_t(waitOf(slot).left())); };
    for (const int slot : {LevySlot, ResearchSlot}) {
        // Only the levy can be used up. Its button is then disabled, unless a wait is still
        // running, which can be ended for gold.
        const bool isSpent = slot == LevySlot && G::collectionInfo.leviesUsed >= G::collectionInfo.leviesAllowed;
        if (waitOf(slot).left() > 0)
            m_rows[size_t(slot)].showWait(minutes(slot), WaitingBlue, true);
        else
            m_rows[size_t(slot)].showFree(isSpent, !isSpent);
    }

    Row& harvest = m_rows[HarvestSlot];
    // Counts the harvests that are left, so 0 means that the row is spent.
    const int harvests = G::charInfo.harvestCount;
    const std::string count = outOf(harvests, harvestsOfADay());
    harvest.ready->setString(game_str("build.panel.textfree5") + count);
    // Gold can't end this wait, so the button is disabled until it's over.
    if (waitOf(HarvestSlot).left() > 0)
        harvest.showWait(minutes(HarvestSlot) + " " + count, WaitingBlue, false);
    else
        harvest.showFree(harvests == 0, harvests > 0);

    for (int builder = 0; builder < 8; ++builder) {
        const MarkedCoolDown& wait = waitOf(FirstBuilderSlot + builder);
        Row& row = m_rows[size_t(FirstBuilderSlot + builder)];
        // With a count of 2, the builders 0 and 1 belong to the player and the others are for
        // sale. For a builder, the `spent` text marks one for sale, and only such a row can be
        // pressed while no wait is running.
        const bool isForSale = builder >= G::buildTime.count;
        if (wait.left() > 0)
            row.showWait(CCDataUitls::getTimeHourStr(int32_t(wait.left())), wait.allowed() ? Leaf : WaitingBlue, true);
        else
            row.showFree(isForSale, isForSale);
    }
}

void CCBuildingTeamDialog::OnClick(int slot) {
    // Comes first, because the steps below offer to end a wait, which the harvest doesn't allow.
    if (slot == HarvestSlot) {
        const auto harvested = [this] {
            showHarvest(this, m_reap);
            updateTimer();
        };
        return request(Packet_C2S_FramHarvest(), {S_2_C_FRAM_HARVEST}, harvested, Quietly);
    }
    // A running wait goes before the tabs and the sale, so those are reached only by a slot that
    // is free.
    if (waitOf(slot).left() > 0) return offerToEnd(slot);
    if (slot == LevySlot) return CCDialogBase1::openTab(Tab::Levy, 51);
    if (slot == ResearchSlot) return CCDialogBase1::openTab(Tab::Technology, 51);
    // While a purchase is unanswered, the price of the next builder is unknown.
    if (slot - FirstBuilderSlot < G::buildTime.count || isAsking(S_2_C_BUY_BUILD_LIST_RES)) return;
    // With 2 builders the next one costs 50 gold, with 3 it costs 100.
    const auto price = [] { return 50 * (G::buildTime.count - 1); };
    // The second function goes through `OnClick` again, so all its checks are repeated with the
    // current count.
    ask([this] { buyBuilder(); })->buyNotice("build.panel.text10", price())->whilePriced(price, [this, slot] {
        OnClick(slot);
    });
}

void CCBuildingTeamDialog::offerToEnd(int slot) {
    const auto end = [this, slot] {
        // The wait may have run out while the box was open. Then no gold is spent.
        if (waitOf(slot).left() <= 0) return;
        // Compares with the price at this moment, which may differ from the one in the box.
        if (G::charInfo.gold < priceOfWait(slot)) return tell(game_str("build.panel.error1"), OneLine, 100);
        request(endOfWait(slot), {S_2_C_DELETE_CD_TIME});
    };
    ask(end)
        ->costNotice(priceOfWait(slot))
        ->whilePriced([slot] { return priceOfWait(slot); }, [this, slot] { offerToEnd(slot); });
}

void CCBuildingTeamDialog::buyBuilder() {
    const auto answered = [this] {
        // The server decides about the purchase. Every result except 0 shows the same refusal.
        if (G::buyBuildTeamRes != 0) return refuse("build.panel.text12");
        toast(game_str("build.panel.text11"), Leaf);
        updateTimer();
    };
    request(Packet_C2S_BuyBuildList(), {S_2_C_BUY_BUILD_LIST_RES}, answered, Quietly);
}
