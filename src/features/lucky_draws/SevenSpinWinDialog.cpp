/*
 * Runs draws in which a slot offers several rewards and the player picks one row of it.
 * ChoiceDrawDialog does the shared work: readDescription() fills m_slots, showCounters() shows the
 * chosen reward of each slot, and change() edits the choice, which reportChoice() sends to the
 * server. The choice isn't kept in the dialog but in the load reply in G, reached through
 * chosenRows(). The two subclasses place the icons and present the result, as a wheel or as a box.
 * Each build() creates the title and m_talk and then ends with begin(), which starts the timers
 * and the loading.
 */
#include "features/lucky_draws/SevenSpinWinDialog.h"

#include "engine/Clock.h"
#include "features/battle_activities/special_battle/SpecialBattle.h"
#include "features/lucky_draws/CCIntegralShopDialog.h"
#include "features/lucky_draws/TransDialog.h"
#include "net/messages/special_battle.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/lucky_draws.h"
#include "state/shops.h"
#include "ui/FrameAnimation.h"
#include "ui/RewardIcon.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const Opens<SevenSpinWinDialog> NAMELESS;
static const Opens<NewSevenSpinWinDialog> NAMELESS;
static const Until NAMELESS(EachLogin, G::g_sevenSpinWinHaveShowExplain);

// Returns a reference, so that change() writes into the stored reply itself. showSlot() and
// reportChoice() then read the new choice from there. The index is the slot, the value a row in
// m_slots[slot].
static auto& chosenRows() { return G::g_activityRotaryDrawThirdLoad.rows; }

// In this dialog, the player chooses one of the possible rewards of a slot.
class CCChooseSpinReward : public Dialog {
public:
    CCChooseSpinReward(ChoiceDrawDialog* opener, size_t slot, const std::vector<Reward>& rewards) {
        dimScreen(180);
        auto* choices = add(this, make<MyRadioMenu>());
        for (size_t i = 0; i < rewards.size(); ++i) {
            // Four choices to a row: choice 5 is in column 1 of the second row, at {350, 230}. The
            // button's tag is the index of the reward, so OnClick() gets the row directly.
            const CCPoint at{230 + 120 * float(i % 4), 340 - 110 * float(i / 4)};
            addTextBtn(choices, {int(i), "c302", "", at});
            addRewardIcon(this, rewards[i].icon, at, 80);
            addLabel(this, rewards[i].caption(), at - CCPoint{0, 50}, White, 13);
        }
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c235", "lucydial.confirm.choose.reward", {400, 100}},
                   [this, slot, draw = Weak<ChoiceDrawDialog>(opener)] {
                       // m_choice is -1 until a reward is picked. Confirming without a pick just
                       // closes the dialog.
                       if (draw && m_choice >= 0) draw->rewardItemDelegate(slot, uint32_t(m_choice));
                       removeFromParent();
                   });
    }

private:
    void OnClick(int tag) override { m_choice = tag; }
    int m_choice = -1;
};

ChoiceDrawDialog::ChoiceDrawDialog(uint32_t activity)
    : DrawDialog({activity, G::g_activityRotaryDrawThirdLoad, S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD,
                  G::s_isAutoOpenSevenBox}) {}

void ChoiceDrawDialog::addTitle(CCSprite* back, const char* key, float drop) {
    const auto [w, h] = back->getContentSize();
    addLabel(back, game_str(key), {w / 2, h - drop}, Straw, 20);
    // Empty until updateActivityTime() writes to it. That method doesn't check m_time, so
    // addTitle() has to run before begin().
    m_time = addLabel(back, "", {w / 2 - 180, h - 50}, Amber, AlignLeft);
}
void ChoiceDrawDialog::addButtons(CCPoint reroll, Callback<CCObject*> rules) {
    addTextBtn(m_menu, {0, "c47", "lucydial.randchangereward", reroll, White, 20},
               {this, &ChoiceDrawDialog::randRewardItem});
    addTextBtn(m_menu, {0, "c48", "lucydial.shuoming", reroll + CCPoint{0, 50}, White, 20}, std::move(rules));
}
CCMenuItem* ChoiceDrawDialog::addPointsButton(CCPoint at) {
    return addTextBtn(m_menu, {0, "c48", "lucydial.exchange.integral", at, White, 20},
                      [this] { addToScene(make<CCIntegralShopDialog>(), 56); });
}
// Called only if the points shop is open. Otherwise m_points stays null and setIntegralNum() does
// nothing.
void ChoiceDrawDialog::addPoints(CCMenuItem* button, CCPoint at) {
    CCSprite* icon = addSpriteFrame(button, "d914.png", at);
    m_points = addLabel(icon, "", {60, middle(icon).y}, White, AlignLeft, 18);
    // The player gets points for his draws, and spends them in the points shop. Each reply about this shop contains the
    // points that he has left.
    await(
        {S_2_C_SHOP_ITEM_INTERGATE_BUY}, [this] { setIntegralNum(G::s_shopItemIntegateBuy.points); }, EachTime);
    await(
        {S_2_C_SHOP_ITEM_INTERGATE_INFO}, [this] { setIntegralNum(G::s_shopItemIntegateInfo.points); }, EachTime);
}
void ChoiceDrawDialog::begin() {
    m_sheets.emplace_back("Image/Anim/QT108.plist");
    // Holds the icons of the slots, each with its slot as the tag. It must exist before load(),
    // since showSlot() looks up the old icon in it.
    m_icons = add(this, make<MyMenuNotPass>(), {}, 2);
    addChild(m_talk, 100);
    // Called once by hand, because the schedule on the next line would leave the label empty for
    // the first second.
    updateActivityTime(0);
    schedule(&ChoiceDrawDialog::updateActivityTime, 1);
    scheduleOnce(&ChoiceDrawDialog::showSevenSpinChangeExplain, 3);
    load(Quietly);
}
void ChoiceDrawDialog::updateActivityTime(float) {
    const bool isWheel = m_draw.activity == G::g_activitySevenSpinWin.type;
    const int64_t left =
        (isWheel ? G::g_activitySevenSpinWin : G::g_activityNewSevenSpinWin).endTime - CCDataUitls::serverTime();
    // Splits the seconds into days, hours, minutes and seconds: 93784 gives 1, 2, 3 and 4. Once
    // the event is over, the label keeps its last text.
    if (left > 0)
        m_time->setString(game_str("lucydial.seven.text2", left / 86400, left / 3600 % 24, left / 60 % 60, left % 60));
}
void ChoiceDrawDialog::showSevenSpinChangeExplain(float) {
    // The hint is shown once, however often the dialog is opened. The flag is in the EachLogin
    // list at the top.
    if (G::g_sevenSpinWinHaveShowExplain) return;
    G::g_sevenSpinWinHaveShowExplain = true;
    CCSprite* bubble = addSprite(this, "UI/a/a500.png", {408, 230}, BottomLeft, 10);
    addMultiLineLabel(bubble, game_str("lucydial.seven.text4"), {170, 0}, {5, 95}, Amber, AlignLeft, 20, TopLeft);
    bubble->runAction(Do::sequence({Do::wait(2), Do::remove()}));
}

// The description has the same format as that of the special battle.
void ChoiceDrawDialog::readDescription() {
    // Leaves its results in G: the rewards of the slots and the two lists of chests that are used
    // below.
    SpecialBattle::readDescription();
    m_slots = G::s_sevenSpinReward;
    // The tables of positions in the subclasses have room for this many slots, and placeIcon()
    // doesn't check its index.
    m_slots.resize(std::min(m_slots.size(), Slots));
    // Here the mode is one kind, not a combination: if there are chests for spending, those for
    // buying gold are ignored.
    m_mode = !G::spinExpendNum.empty() ? Spent : !G::spinPayNum.empty() ? Paid : NoChests;
    // TransDialog lists the chests from G::spinExpendNum only, so the paid ones are moved there.
    if (m_mode == Paid) G::spinExpendNum = G::spinPayNum;
    G::spinPayNum.clear();
}
// Gives null for a slot or row out of range, so numbers from the server or from the player can be
// checked with it. The pointer leads into m_slots and is valid until the next readDescription().
const Reward* ChoiceDrawDialog::rewardAt(size_t slot, size_t row) const {
    return slot < m_slots.size() && row < m_slots[slot].size() ? &m_slots[slot][row] : nullptr;
}
void ChoiceDrawDialog::showCounters() {
    DrawDialog::showCounters();
    setIntegralNum(G::g_activityRotaryDrawThirdLoad.points);
    // Rebuilds the icons from the rows in the load reply, so choices made on an earlier visit
    // appear again.
    for (size_t slot = 0; slot < m_slots.size(); ++slot) showSlot(slot);
}
void ChoiceDrawDialog::setIntegralNum(uint32_t points) {
    if (m_points) m_points->setString("X " + to_str(points));
}
void ChoiceDrawDialog::showSlot(size_t slot) {
    // Removing the old icon first keeps one icon for each tag. If the chosen row doesn't exist,
    // the slot stays empty.
    if (CCNode* old = m_icons->getChildByTag(int(slot))) old->removeFromParent();
    const Reward* reward = rewardAt(slot, chosenRows()[slot]);
    if (!reward) return;
    const auto choose = [this, slot] {
        // Checked when the icon is pressed, not when it is made, so an icon that was created
        // earlier is also locked during a draw.
        if (!isCounting()) addToScene(make<CCChooseSpinReward>(this, slot, m_slots[slot]), 56);
    };
    auto* icon = make<CCMenuItemSprite>(CCReourceManager::spriteWithFile(reward->icon, "d756.png"), nullptr, choose);
    m_icons->addChild(icon, 1, int(slot));
    placeIcon(icon, slot);
}

// Returns true only if the choice really changed. The same row again, or one that the slot doesn't
// have, returns false, and the callers then send nothing.
bool ChoiceDrawDialog::change(size_t slot, uint32_t choice) {
    if (choice == chosenRows()[slot] || !rewardAt(slot, choice)) return false;
    // showSlot() reads the row from chosenRows(), so it has to be stored first. The animation
    // below takes its position from the new icon and so must come after both.
    chosenRows()[slot] = choice;
    showSlot(slot);
    add(this, make<CCSprite>(), m_icons->getChildByTag(int(slot))->getPosition(), 10)
        ->runAction(Do::sequence({playFrames("QT108_00", 12, 0.8f), Do::remove()}));
    return true;
}
void ChoiceDrawDialog::reportChoice() {
    // Sends the rows of all slots, not just the changed one. So a random choice for the whole draw
    // needs a single message.
    send(Packet_C2S_ActivityRotaryDrawThirdCfg{chosenRows()});
    toast(game_str("lucydial.seven.text5"));
}
void ChoiceDrawDialog::rewardItemDelegate(size_t slot, uint32_t choice) {
    if (change(slot, choice)) reportChoice();
}
void ChoiceDrawDialog::randRewardItem() {
    if (isCounting()) return;  // the reply will contain the old choice, and would overwrite the new one
    bool isChanged = false;
    // Empty slots are skipped, as there is no row to pick. The |= evaluates change() for each of
    // the others, even after one has changed. A slot can also get its old row again, which doesn't
    // count as a change.
    for (size_t slot = 0; slot < m_slots.size(); ++slot)
        if (!m_slots[slot].empty()) isChanged |= change(slot, uint32_t(Chance::below(int(m_slots[slot].size()))));
    if (isChanged) reportChoice();
}

void ChoiceDrawDialog::requestDraw() {
    // Slot and row are stored before showDraw(), which turns the wheel to m_slotWon. announce()
    // uses both later, so it names the row that was drawn even if the choice has changed since.
    const auto drawn = [this] {
        const auto& result = G::g_activityRotaryDrawThird;
        m_slotWon = result.slot;
        m_rowWon = result.row;
        takeBox();
        setIntegralNum(result.points);
        showDraw();
    };
    request(Packet_C2S_activity_rotary_draw_info(), {S_2_C_ACTIVITY_ROTARY_DRAW_THIRD}, drawn, Quietly);
}

// The wheel

SevenSpinWinDialog::SevenSpinWinDialog() : ChoiceDrawDialog(G::g_activitySevenSpinWin.type) {
    buildWith({"Image/Activity/spinwin/spinWinSeven.plist", "Image/Anim/QT108.plist",
               "UI/a/a{471,594,594_1,594_2,594_3,595,595_1,596,500}.png"},
              [this] { build(); });
}
void SevenSpinWinDialog::build() {
    m_sheets.emplace_back("Image/Activity/spinwin/spinWinSeven.plist");
    // The shop decides on the background, on the buttons and on the room for the list of wins.
    const bool hasShop = G::g_sevenSpinWinExchangeState;
    CCSprite* back = addCommon(hasShop ? "UI/a/a594_2.png" : "UI/a/a594_3.png",
                               {"lucydial.buybox", "c76_1.png", {570, 390}, {95, 155}, 400});
    addTitle(back, "lucydial.seven.text1", 20);
    addSprite(this, "UI/a/a595_1.png", {350, 270}, Middle, 2);
    m_wheel = addSprite(this, "UI/a/a595.png", {350, 270}, Middle, 3);
    addSprite(m_wheel, "UI/a/a596.png", middle(m_wheel), Middle, 4);
    addPointer(m_wheel, "d913.png", "c300");
    addSpriteFrame(m_wheel, "d912.png", middle(m_wheel), Middle, 10);
    // Slots count from 0, the images from 1 with two digits: slot 8 uses c301_09_1.png and slot 9
    // uses c301_10_1.png when dark.
    addLights(m_wheel, {140, 140}, [](int slot, bool isLit) {
        return (slot < 9 ? "c301_0" : "c301_") + to_str(slot + 1) + (isLit ? "_2.png" : "_1.png");
    });
    addButtons({95, 205}, [this] { addToScene(make<TransDialog>(m_mode == Paid, "lucydial.seven.text3"), 56); });
    if (hasShop) {
        CCMenuItem* shop = addPointsButton({710, 165});
        addPoints(shop, {-110, middle(shop).y});
    }
    // With the shop, the list starts higher and shows 4 lines instead of 7, which keeps it above
    // the shop button at y 165.
    m_talk = hasShop ? make<TalkList>(CCPoint{490, 225}, 4) : make<TalkList>(CCPoint{490, 145}, 7);
    begin();
}
void SevenSpinWinDialog::readDescription() {
    ChoiceDrawDialog::readDescription();
    G::s_getRewardExt.clear();  // the wheel gives no extra rewards
}
void SevenSpinWinDialog::placeIcon(CCMenuItem* icon, size_t slot) {
    // Clockwise from the top, in the wheel's own coordinates.
    static constexpr CCPoint itemPosition[Slots] = {{140, 230}, {198, 215}, {226, 170}, {229, 108}, {197, 63},
                                                    {140, 43},  {85, 65},   {53, 110},  {50, 170},  {85, 215}};
    icon->setScale(0.4f);
    // The icons belong to the menu m_icons, not to the wheel, so the position is converted: the
    // wheel's centre minus half its size is its lower left corner. With a wheel of 280 by 280,
    // slot 0 lands at {350, 360}.
    icon->setPosition(m_wheel->getPosition() - middle(m_wheel) + itemPosition[slot]);
}
void SevenSpinWinDialog::announce() {
    const Reward* won = rewardAt(m_slotWon, m_rowWon);
    if (!won) return;
    toast(winText(*won));
    addWin(*won);
}

// The lucky box

NewSevenSpinWinDialog::NewSevenSpinWinDialog() : ChoiceDrawDialog(G::g_activityNewSevenSpinWin.type) {
    buildWith({"Image/Activity/spinwin/spinWinSeven.plist", "Image/Anim/QT108.plist",
               "Image/Activity/QT080_{1-3}.plist", "UI/a/a{700,700_1,500,471}.png"},
              [this] { build(); });
}
void NewSevenSpinWinDialog::build() {
    m_sheets.emplace_back("Image/Activity/spinwin/spinWinSeven.plist");
    CCSprite* back =
        addCommon("UI/a/a700_1.png", {"lucydial.newseven.text3", "c319_1.png", {570, 390}, {435, 295}, 315});
    addTitle(back, "lucydial.newseven.text1", 25);
    addBox(back, middle(back) + CCPoint{-130, 115}, 4);
    m_box->setScale(0.6f);
    // An item without a picture makes the middle of the box a button that starts the draw. As a
    // child of the box it shares the scale of 0.6, so its 80 by 80 units cover 48 by 48.
    add(add(m_box, make<MyMenu>(), {}, 3), make<CCMenuItem>([this] { dialBegin(); }), middle(m_box))
        ->setContentSize({80, 80});
    addButtons({435, 345}, [this] {
        TransDialog* rules = addToScene(make<TransDialog>(m_mode == Paid, "lucydial.newseven.text1"), 56);
        // Read when the button is pressed, because the extra rewards aren't known yet while
        // build() runs.
        if (!G::s_getRewardExt.empty())
            rules->addExtLable(game_str("lucydial.newseven.text5") + SpecialBattle::fixedRewards());
    });
    if (G::g_sevenSpinWinExchangeState) {
        CCMenuItem* shop = addPointsButton({680, 95});
        addPoints(shop, {middle(shop).x - 25, -20});
    }
    m_talk = make<TalkList>(CCPoint{490, 145}, 7);
    begin();
}
void NewSevenSpinWinDialog::placeIcon(CCMenuItem* icon, size_t slot) {
    // Two rows of five: slot 7 is in column 2 of the lower row, at {250, 170}.
    static constexpr float columns[] = {90, 170, 250, 330, 420};
    const CCSize size = icon->getContentSize();
    // Fits the icon into 55 by 55, with a separate factor for each direction: 110 by 55 is scaled
    // by 0.5 and 1. An icon without a size would divide by zero, so it gets the size directly and
    // can still be pressed.
    if (size.width > 0 && size.height > 0)
        icon->setScale(55 / size.width, 55 / size.height);
    else
        icon->setContentSize({55, 55});
    icon->setPosition(columns[slot % 5], slot < 5 ? 230 : 170);
}
void NewSevenSpinWinDialog::announce() {
    const Reward* won = rewardAt(m_slotWon, m_rowWon);
    if (won) toast(winText(*won));
    // The extra rewards don't depend on the slot, so they are announced even if the reward of the
    // slot isn't found. They are listed before the main win, with the caption that TalkList also
    // gives them when it is built again.
    for (const Reward& extra : G::s_getRewardExt) {
        toast(extra.caption());
        m_talk->addText(game_str("lucydial.getreward"), extra.caption());
    }
    if (won) addWin(*won, "lucydial.newseven.text4");
}
