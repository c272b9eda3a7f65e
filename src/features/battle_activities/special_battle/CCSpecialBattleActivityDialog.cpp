/*
 * Runs the special battle event: the player spends battle orders on fights, picks the reward of
 * each slot and opens boxes once he has fought enough. `load` requests the details and the state,
 * and the two observers copy the replies and redraw orders, boxes and slots. A series of battles
 * is a loop in which `beginBattle` waits a second, `runBattleAnimal` spends an order and sends the
 * request, and `battleFought` logs the reward and calls `beginBattle` with one battle less. The
 * state lives in a global that other events can also fill, so nothing is drawn from it before
 * `m_hasState` is set.
 */
#include "features/battle_activities/special_battle/CCSpecialBattleActivityDialog.h"

#include <json/value.h>

#include "config/numberedKey.h"
#include "engine/CCProgressBar.h"
#include "engine/Clock.h"
#include "features/battle_activities/special_battle/CCSpecialBattleExplainDialog.h"
#include "features/battle_activities/special_battle/CCSpecialBattleSelectRewardDialog.h"
#include "features/battle_activities/special_battle/OrderCountDialogs.h"
#include "features/battle_activities/special_battle/SpecialBattle.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/special_battle.h"
#include "state/Activity.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/lucky_draws.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;
using SpecialBattle::Pale;

// Lays out a copy of the reward log, so lines added later appear only in a newly made view. Each
// line takes 40 units: three lines start at -10, -50 and -90, and `OnInit` reports a height of
// 120.
class CCSpecialBattleActivityView : public CCDialogViewUiExt {
public:
    explicit CCSpecialBattleActivityView(std::deque<std::string> lines) : m_lines(std::move(lines)) {}
    CCSize OnInit() override {
        float height = 0;
        for (const std::string& line : m_lines) {
            addMultiLineLabel(m_content, line, {295, 0}, {410, -10 - height}, White, AlignLeft, 16, TopLeft);
            height += 40;
        }
        return {0, height};
    }

private:
    const std::deque<std::string> m_lines;
};

static const Opens<CCSpecialBattleActivityDialog> NAMELESS{
    [] { CCSpecialBattleActivityDialog::addDialogToScene(nullptr, {}, 56); }};
static constexpr int BattleAnimation = 123, ButtonPicture = 666;
// When the dialog waits for the state of the event, it accepts either of these replies.
static const Awaited State = oneOf({S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD, S_2_C_ACTIVITY_ROTARY_DRAW_LOAD});

static Packet_S2C_ActivityRotaryDrawThirdLoad& activityState() { return G::g_activityRotaryDrawThirdLoad; }
// Each box has one bit, counted from the lowest. If `spentChests` is 5, binary 101, the boxes 0
// and 2 may be opened.
static bool mayOpen(size_t box) { return activityState().spentChests >> box & 1; }

CCSpecialBattleActivityDialog::CCSpecialBattleActivityDialog() {
    // Clears what the destructor of an earlier dialog may have handed over, so that `AutoRuns`
    // doesn't go on fighting beside this dialog.
    G::s_isAutoOpenBox = G::s_isAutoOpenSevenBox = false;
    G::s_autoOpenBoxTimes = 0;
}
// When the dialog closes, `AutoRuns` takes over the remaining automatic battles. Leave out a battle that was already
// requested.
CCSpecialBattleActivityDialog::~CCSpecialBattleActivityDialog() {
    // `isAsking` counts as 1 when a result is still expected. With 3 battles left and one of them
    // requested, 2 are handed over.
    const int unsent = m_autoBattlesLeft - isAsking(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD);
    if (unsent <= 0) return;
    G::s_isAutoOpenSevenBox = true;
    G::s_autoOpenEvent = Activity::SpecialBattle;
    G::s_autoOpenBoxTimes = unsent;
}

void CCSpecialBattleActivityDialog::OnInit() {
    buildWith({"UI/a/a{413,739,735,732,733,736,741,734,731,737,738,518,145,318}.png"},
              {this, &CCSpecialBattleActivityDialog::OnInitUi}, [this] { giveUp(56); });
}
void CCSpecialBattleActivityDialog::OnInitUi() {
    // The observers are registered before `load` sends the requests at the end of this method, so
    // that no reply can be missed.
    AddCmdIdObserver({S_2_C_ACTIVITY_INFO, S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD, S_2_C_ACTIVITY_ROTARY_DRAW_THIRD,
                      S_2_C_ACTIVITY_ROTARY_DRAW_LOAD});
    CCSprite* back = addSprite(this, "UI/a/a413.png", {400, 240});
    CCSprite* title = addSprite(back, "UI/a/a731.png", {middle(back).x, back->getContentSize().height - 20});
    addSpriteFrame(title, "d956.png", middle(title));
    m_menu = add(this, make<MyMenuNotPass>(), {}, 1000);

    CCSprite* field = addSprite(back, "UI/a/a735.png", {180, 285});
    addSprite(field, "UI/a/a732.png", {170, 80});
    addSprite(field, "UI/a/a734.png", {170, 40});
    m_messageLabel = addLabel(field, game_str("dialog.specialBattle.text0"), {170, 80}, Pale, 25);
    addSprite(field, "UI/a/a741.png", {250, 170});
    m_countdownLabel = addLabel(field, game_str("dialog.specialBattle.text12"), {170, 220}, Green);
    m_battleButton = addTextBtn(m_menu, {Battle, "c292", "dialog.specialBattle.text2", {240, 220}, Pale, 16});
    // Lies exactly on the Battle button. `changeBattleBtnState` must therefore show only one of
    // them at a time.
    m_stopButton = addTextBtn(m_menu, {Stop, "c292", "dialog.specialBattle.text15", {240, 220}, Pale, 16});
    changeBattleBtnState(true);

    CCSprite* slots = addSprite(back, "UI/a/a736.png", {180, 80});
    addPlate(slots, "UI/a/a733.png", {170, 155}, game_str("dialog.specialBattle.text3"), Pale, 16);

    CCSprite* orders = addSprite(back, "UI/a/a738.png", {525, 285});
    addSprite(orders, "UI/a/a737.png", {110, 160});
    addLabel(orders, game_str("dialog.specialBattle.text7"), {50, 160}, Pale, 20);
    addSpriteFrame(orders, "d957.png", {110, 160});
    m_orderCountLabel = addLabel(orders, "X0", {498, 160}, {238, 215, 49}, AlignLeft, 20);
    CCSprite* track = addSpriteFrame(orders, "b47.png", {165, 105});
    m_progressBar = add(track, make<CCProgressBar>(makeSprite("b46.png")), middle(track) + CCPoint{2, 3});
    m_progressBar->setPercentage(100);
    addTextBtn(m_menu, {Buy, "c235", "dialog.specialBattle.text4", {669, 355}, Pale, 16});
    m_progressTipLabel = addLabel(orders, game_str("dialog.specialBattle.text5"), {170, 30}, {60, 255, 191});
    addTextBtn(m_menu, {Leave, "c52", "", {722, 438}});
    addTextBtn(m_menu, {Explain, "c322", "", {50, 438}});
    addSprite(back, "UI/a/a739.png", {520, 95});

    load();
}
// Requests the details and the state of the event if they are missing. Further calls don't repeat a request whose
// answer is still expected.
void CCSpecialBattleActivityDialog::load() {
    if (!m_hasDetails) request(Packet_C2S_ActivityInfo{Activity::SpecialBattle}, {S_2_C_ACTIVITY_INFO});
    if (!m_hasState) request(Packet_C2S_ActivityRotaryDrawLoad{Activity::SpecialBattle}, State);
}
void CCSpecialBattleActivityDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    // New lines are appended at the bottom, so the view doesn't start at the top.
    views.push_back({.view = make<CCSpecialBattleActivityView>(m_rewardLog),
                     .at = {418, 33},
                     .size = {310, 163},
                     .fromTop = false});
}

void CCSpecialBattleActivityDialog::OnTick() {
    // Reads the end time as unsigned, so a time beyond the signed 32-bit range stays positive. The
    // subtraction is done in 64 bits and may go below zero after the end, in which case the label
    // keeps its last text.
    const int64_t left = int64_t(uint32_t(G::spinEndTime)) - CCDataUitls::serverTime();
    // `OnInitUi` creates the label, not the constructor, so a tick can come before it exists.
    if (m_countdownLabel && left >= 1)
        m_countdownLabel->setString(game_str("dialog.specialBattle.text12") +
                                    CCDataUitls::getTimeDayStr(int32_t(left)));
}

void CCSpecialBattleActivityDialog::OnClick(int tag) {
    switch (tag) {
        case Leave: return Close();
        case Battle:
            // Without the state the number of orders is unknown, so the tap repeats the missing
            // requests instead.
            if (!m_hasState) return load();
            if (activityState().unopened <= 0) return refuse("dialog.specialBattle.text10");
            CCSpecialBattleAutoBattleDialog::addDialogToScene(this, noModel(), 60);
            return;
        case Buy:
            if (!m_hasState || !m_hasDetails) return load();  // the price is unknown
            // A purchase can raise the price, so wait for the answer.
            if (isAsking(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD)) return;
            CCSpecialBattleActivityBuyOrderDialog::addDialogToScene(this, noModel(), 60);
            return;
        // The battle that has already begun still finishes. `battleFought` then passes -1 to
        // `beginBattle`, which ends the series and brings the Battle button back.
        case Stop: m_autoBattlesLeft = 0; return;
        case Explain: CCSpecialBattleExplainDialog::addDialogToScene(this, noModel(), 60); return;
        // The slots have the highest tags, so they are tested first, and what remains is a box.
        default: return tag >= FirstSlot ? chooseReward(size_t(tag - FirstSlot)) : openBox(size_t(tag - FirstBox));
    }
}

// Reads each message as soon as it arrives. Otherwise the details of another event could overwrite those of this one.
bool CCSpecialBattleActivityDialog::OnCmdIdObserverImmediately(int id) {
    // Keep the rewards that the player has chosen. The server may have sent this state before it received his choice.
    if (id == S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD) {
        // The first state supplies the rows. Later states get these same rows back until
        // `changeReward` stores a new choice.
        if (!m_chosenRewards) m_chosenRewards = activityState().rows;
        activityState().rows = *m_chosenRewards;
    }
    if (id != S_2_C_ACTIVITY_INFO) return false;
    // Details of another event end here, so they neither replace the slot rewards nor set
    // `m_hasDetails`.
    if (G::activityInfo.type != Activity::SpecialBattle) return true;
    SpecialBattle::readDescription();
    m_slotRewards = G::s_sevenSpinReward;
    // `showSlots` and `chooseReward` use a slot number as an index into `rows` without checking
    // it, so there must not be more slots than rows.
    m_slotRewards.resize(std::min(m_slotRewards.size(), activityState().rows.size()));
    m_hasDetails = true;
    return false;
}
// Shows nothing until the state of this event has arrived. Before that, `activityState` may belong to another event.
bool CCSpecialBattleActivityDialog::OnCmdIdObserver(int id) {
    // Once set, the flag stays set, so details or battle results that arrive later are shown at
    // once.
    m_hasState |= id == S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD || id == S_2_C_ACTIVITY_ROTARY_DRAW_LOAD;
    if (!m_hasState) return true;
    showOrders();
    // A battle result changes only the order count here. Boxes and slots are redrawn when a state
    // or the details arrive.
    if (id == S_2_C_ACTIVITY_ROTARY_DRAW_THIRD) return true;
    showBoxes();
    showSlots();
    return true;
}

// Battle orders, which the player needs to fight

void CCSpecialBattleActivityDialog::showOrders() {
    m_orderCountLabel->setString("X" + to_str(activityState().unopened));
}

void CCSpecialBattleActivityDialog::sendBuyOrderMsg(int orderCount, int64_t goldCost) {
    // The cast turns a negative cost into a huge number, so such a purchase is refused as too
    // expensive.
    if (uint64_t(goldCost) > G::charInfo.gold) return refuse("lucydial.notenoughgold");
    request(Packet_C2S_ActivityRotaryDrawTimes{Activity::SpecialBattle, uint32_t(orderCount)}, State);
}

// Boxes with battle orders, which the player can open after enough battles

static int64_t needOf(const std::vector<std::string>& box) { return box.size() > 1 ? atoi(box[1].c_str()) : 0; }

// Creates a button only once. During automatic battles this runs after each battle, and a tap on a replaced button
// would get lost.
void CCSpecialBattleActivityDialog::showBoxes() {
    const auto& boxes = G::spinExpendNum;
    // The tags of the boxes run from `FirstBox` up to just before `Stop`. A further box would
    // share a tag with another button, so it is left out.
    const int count = std::min(int(boxes.size()), Stop - FirstBox);
    if (count == 0) return;
    for (int i = int(m_boxButtons.size()); i < count; ++i) {
        // Spreads the boxes over 200 units. Five boxes get a step of 50 and stand at 480, 530,
        // 580, 630 and 680. The lower bound of 1 prevents a division by zero when there is a
        // single box.
        const int step = 200 / std::max(1, count - 1);
        m_boxButtons.push_back(addTextBtn(m_menu, {FirstBox + i, "d958", "", {float(480 + i * step), 265}}));
        m_boxButtons.back()->setEnabled(false);
    }
    const int64_t progress = activityState().spent;
    for (int i = 0; i < count; ++i) {
        // The first box that is still out of reach sets the tip and the bar and ends the loop,
        // which relies on rising requirements. With requirements of 10, 20, 30 and 40 and a
        // progress of 25, the third box lacks 5 battles and the bar stands at 2 * 100 / 4 = 50.
        if (const int64_t missing = needOf(boxes[size_t(i)]) - progress; missing > 0) {
            m_progressTipLabel->setString(game_str("dialog.specialBattle.text5", missing));
            m_progressBar->setPercentage(float(i * 100 / count));
            break;
        }
        const bool isFull = mayOpen(size_t(i));
        CCMenuItem* button = m_boxButtons[size_t(i)];
        G::isHaveRewardSpinBox |= isFull;
        button->setEnabled(isFull);
        // The button itself is kept, so its old picture must go first, or the new one would be
        // laid over it.
        button->removeChildByTag(ButtonPicture);
        addSpriteFrame(button, isFull ? "c323.png" : "d958_3.png", middle(button))->setTag(ButtonPicture);
    }
    if (needOf(boxes[size_t(count - 1)]) <= progress) m_progressTipLabel->setVisible(false);
}
void CCSpecialBattleActivityDialog::openBox(size_t box) {
    if (!mayOpen(box)) return;
    request(Packet_C2S_ActivityRotaryOpenChest{Activity::SpecialBattle, uint32_t(box), 0}, State);
    // Keeps the player from requesting the same box again before the new state clears up whether
    // it may still be opened.
    disableUntilAnswered(m_boxButtons[box], S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD);
    // The first field is the number of orders in the box. The message comes from the configuration
    // and doesn't wait for the answer.
    if (box < G::spinExpendNum.size() && G::spinExpendNum[box].size() == 2)
        toast(game_str("dialog.specialBattle.text13") + to_str(atoi(G::spinExpendNum[box][0].c_str())));
}

// Reward slots

static const Reward* rewardAt(const auto& slots, size_t slot, size_t option) {
    // Gives null for an index out of range, so callers can pass on numbers from the server or
    // another dialog unchecked. The pointer leads into `slots` and becomes invalid when that list
    // is replaced.
    return slot < slots.size() && option < slots[slot].size() ? &slots[slot][option] : nullptr;
}
static void showSlotPicture(CCNode* button, const std::string& picture) {
    button->removeChildByTag(ButtonPicture);
    addPicture(button, picture, {.size = {50, 50}})->setTag(ButtonPicture);
}

void CCSpecialBattleActivityDialog::showSlots() {
    G::saveReword.clear();
    m_slotButtons.resize(std::max(m_slotButtons.size(), m_slotRewards.size()));
    for (size_t slot = 0; slot < m_slotRewards.size(); ++slot) {
        // Adds an entry even for a slot without a reward, so that the positions in `saveReword`
        // match the slot numbers.
        Reward& saved = G::saveReword.emplace_back();
        // A reference, so that the button created below is stored in `m_slotButtons` and found
        // again on the next call.
        CCMenuItem*& button = m_slotButtons[slot];
        const Reward* reward = rewardAt(m_slotRewards, slot, activityState().rows[slot]);
        if (button) button->setVisible(reward);
        if (!reward) continue;
        // Five slots form a row. Slot 7 is in column 2 of the second row, which gives x = 100 + 2
        // * 65 = 230 and y = 130 - 65 = 65.
        const CCPoint at{100 + float(slot % 5) * 65, 130 - float(slot / 5) * 65};
        if (!button) button = addTextBtn(m_menu, {FirstSlot + int(slot), {"d600.png", "d600.png"}, "", at});
        showSlotPicture(button, reward->icon);
        saved = *reward;
    }
}
void CCSpecialBattleActivityDialog::chooseReward(size_t slot) {
    if (slot >= m_slotRewards.size()) return;
    // The selection dialog reports only the option, so `changeReward` needs the slot from here.
    m_selectedSlot = slot;
    Json::Value model;
    for (const Reward& reward : m_slotRewards[slot]) {
        Json::Value& option = model["rwardStr"].append(Json::objectValue);
        option["img"] = reward.icon;
        option["name"] = reward.name;
        option["num"] = to_str(reward.count);
    }
    model["curIndex"] = to_str(activityState().rows[slot]);
    CCSpecialBattleSelectRewardDialog::addDialogToScene(this, model, 60);
}
void CCSpecialBattleActivityDialog::changeReward(int option) {
    const size_t slot = m_selectedSlot;
    // A negative option becomes a huge index in the cast and yields null, so it is ignored like an
    // option that doesn't exist.
    const Reward* reward = rewardAt(m_slotRewards, slot, size_t(option));
    if (!reward || uint32_t(option) == activityState().rows[slot]) return;
    if (slot >= m_slotButtons.size() || !m_slotButtons[slot]) return;
    showSlotPicture(m_slotButtons[slot], reward->icon);
    activityState().rows[slot] = uint32_t(option);
    // Must be updated along with the state. Otherwise the next state message would bring back the
    // previous choice.
    m_chosenRewards = activityState().rows;
    send(Packet_C2S_ActivityRotaryDrawThirdCfg{activityState().rows});
    toast(game_str("lucydial.seven.text5"));
}

// Battles

void CCSpecialBattleActivityDialog::beginBattle(int count) {
    // Starts, continues and ends a series. A call with 3 leads to further calls with 2, 1 and 0,
    // and a count of 0 or less shows the Battle button and schedules nothing.
    m_autoBattlesLeft = std::max(count, 0);
    changeBattleBtnState(count <= 0);
    // Removes the animation of the previous battle even if another follows, so that two never run
    // at once.
    removeAnimation(BattleAnimation);
    if (count <= 0) return;
    addAnimation(this, "Image/TowerPicture.plist", "slt_zd_", 8, {320, 369}, BattleAnimation);
    scheduleOnce(&CCSpecialBattleActivityDialog::runBattleAnimal, 1);
}
void CCSpecialBattleActivityDialog::runBattleAnimal(float) {
    // The orders can run out before the requested number of battles is reached, and the series
    // then ends early.
    if (activityState().unopened <= 0) return beginBattle(0);
    // Subtract the order before the request. The server's new state, which already lacks this order, may arrive before
    // the result. A later subtraction would then count the order twice.
    --activityState().unopened;
    showOrders();
    request(Packet_C2S_activity_rotary_draw_info(), {S_2_C_ACTIVITY_ROTARY_DRAW_THIRD},
            &CCSpecialBattleActivityDialog::battleFought, Quietly);
    // Without this, a lost answer would leave the animation running and the Stop button in place,
    // because only `battleFought` carries the series on.
    whenLost(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, [this] { beginBattle(0); });
}
void CCSpecialBattleActivityDialog::battleFought() {
    // Picks one of ten messages, from "dialog.specialBattle.text100" to
    // "dialog.specialBattle.text109".
    m_messageLabel->setString(game_str(numberedKey("dialog.specialBattle.text%d", 100 + Chance::below(10))));
    const auto& result = G::g_activityRotaryDrawThird;
    // If the result names a slot or row that isn't in the list, no reward is logged, but the
    // series still goes on.
    if (const Reward* reward = rewardAt(G::s_sevenSpinReward, result.slot, result.row)) {
        const std::string line = game_str("lucydial.getreward") + reward->caption() + SpecialBattle::fixedRewards();
        addRewardInfo(line);
        toast(line);
    }
    beginBattle(m_autoBattlesLeft - 1);
}
void CCSpecialBattleActivityDialog::changeBattleBtnState(bool idle) {
    show(m_battleButton, idle);
    show(m_stopButton, !idle);
}
void CCSpecialBattleActivityDialog::addRewardInfo(const std::string& line) {
    m_rewardLog.push_back(line);
    // Keeps the ten newest lines, so an eleventh pushes out the oldest.
    if (m_rewardLog.size() > 10) m_rewardLog.pop_front();
    // The view holds its own copy of the log, so it has to be refreshed to show the new line.
    RefreshView(0);
}
