/*
 * Shows the current daily task with its progress, and lets the player finish it for gold, replace
 * it, or draw its reward. Everything on display comes from G::dayTask. The constructor builds the
 * fixed parts and requests the task; each reply then leads to answered, which updates the buttons
 * and rebuilds the task's rows. Finishing, and refreshing once the free refreshes are used up, go
 * through pay, while a free refresh and the reward are requested directly.
 */
#include "features/daily_tasks/CCDaylyTaskDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/names.h"
#include "engine/CCLabelBMFont.h"
#include "net/messages/character.h"
#include "state/daily_tasks.h"
#include "state/rewards.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;

static const Opens<CCDaylyTaskDialog> NAMELESS;

// Button tags that also serve as the `action` of priceOf, pay and sendAction.
enum { Finish = 1, Refresh, Draw };
static constexpr float RowHeight = 35;

CCDaylyTaskDialog::CCDaylyTaskDialog()
    : m_taskPanel(addPanel(260, "dialog.task.reward", "dialog.task.reward1")),
      m_rewardPanel(addPanel(80, "dialog.task.rewardbellow", "dialog.task.rewardbellow1")) {
    buildTask();
    buildReward();
    addLabel(this, game_str("dialog.task.cost", priceOf(Finish)), {147, 40}, Straw, 18);
    CCMenu* menu = add(this, make<MyMenu>());
    m_finishButton = addTextBtn(menu, {Finish, {"c47", 3}, "dialog.task.finish", {300, 40}});
    m_refreshButton = addTextBtn(menu, {Refresh, "c48", "dialog.task.updata", {690, 40}});
    m_refreshLabel = addLabel(this, "", {530, 40}, Lime, 18);
    m_freeRefreshLabel = add(this, make<CCLabelBMFont>("", "fonts/arial16.fnt"), {600, 40});
    m_freeRefreshLabel->setColor({102, 255, 255});
    // Both buttons stay off until the first reply, because updateInfo can only judge them by a
    // loaded task.
    m_finishButton->setEnabled(false);
    m_refreshButton->setEnabled(false);
    request(Packet_C2S_LoadDayTask(), {S_2_C_LOAD_DAY_TASK}, &CCDaylyTaskDialog::answered, EachTime);
}

CCSprite* CCDaylyTaskDialog::addPanel(float y, const char* key, const char* secondKey) {
    CCSprite* panel = addSprite(this, "UI/a/a186.png", {11, y}, BottomLeft);
    const CCSize size = panel->getContentSize();
    addRow(panel, {{game_str(key), Straw}, {game_str(secondKey), Lime}}, {size.width / 2, size.height - 12}, 16);
    return panel;
}
void CCDaylyTaskDialog::buildTask() {
    static constexpr const char* captions[] = {"dialog.task.info0", "dialog.task.info1", "dialog.task.info2",
                                               "dialog.task.info3"};
    // The captions stand at y = 132, 97, 62 and 27. showTask places its values with the same
    // formula, so change both together.
    for (int row = 0; row < 4; ++row)
        addLabel(m_taskPanel, game_str(captions[row]), {70, 132 - RowHeight * float(row)}, Cream, 18);
}
void CCDaylyTaskDialog::buildReward() {
    const float half = middle(m_rewardPanel).x;
    CCMenu* menu = add(m_rewardPanel, make<MyMenu>());
    for (size_t i = 0; i < m_rewardButtons.size(); ++i) {
        // All six buttons share one tag, and the request carries no choice, so it makes no
        // difference which one is tapped.
        m_rewardButtons[i] = addTextBtn(menu, {Draw, {"c76", 3}, "", {135 + 100 * float(i), 85}});
        m_rewardButtons[i]->setEnabled(false);
    }
    addLabel(m_rewardPanel, game_str("dialog.task.nums"), {half - 40, 30}, Lime, 18);
    m_remainingLabel = add(m_rewardPanel, make<CCLabelBMFont>("", "fonts/arial16.fnt"), {half + 50, 30});
}

void CCDaylyTaskDialog::answered() {
    updateInfo();
    showTask();
}
void CCDaylyTaskDialog::updateInfo() {
    const auto& day = G::dayTask;
    // A task only counts as done while draws remain. With progress 3 of 3 but no remaining times,
    // both the finish button and the reward buttons are off.
    const bool mayGoOn = day.remainingTimes > 0, isDone = mayGoOn && day.progress >= day.targetCount;
    m_refreshButton->setEnabled(true);
    m_refreshLabel->setString(day.freeRefreshes > 0 ? game_str("dialog.task.freeupdata")
                                                    : game_str("dialog.task.freeupdata2", priceOf(Refresh)));
    m_freeRefreshLabel->setVisible(day.freeRefreshes > 0);
    m_freeRefreshLabel->setString(to_str(day.freeRefreshes));
    m_remainingLabel->setString(to_str(day.remainingTimes));
    m_remainingLabel->setColor(mayGoOn ? Leaf : Red);
    m_finishButton->setEnabled(mayGoOn && !isDone);
    for (CCMenuItem* button : m_rewardButtons) button->setEnabled(isDone);
}

void CCDaylyTaskDialog::showTask() {
    const auto& day = G::dayTask;
    // The values live under one node, so discarding it clears the previous task and leaves the
    // captions in place.
    discard(m_task);
    m_task = add(m_taskPanel, make<CCNode>());
    const auto at = [](int row) { return CCPoint{124, 132 - RowHeight * float(row)}; };
    const CCXMLData text =
        CCDataTools::getTaskTextInfo(CCDataTools::getTaskInfo(day.taskId).child("Content").text("ident"));
    const std::string name = text.childAt("String", 0).text("TextValue");
    addLabel(m_task, name, at(0), Straw, AlignLeft, 18);

    // If the star level is lower than the target count, d616.png fills the gap. If it is higher, d617.png marks the
    // extra stars.
    const int stars = std::min<int>(day.starLevel, 10), goal = std::min<int>(day.targetCount, 10);
    // With 3 stars and a goal of 5, the row is three d468.png and two d616.png. With 5 stars and a
    // goal of 3, it is three d468.png and two d617.png. Both numbers are capped at 10, so the row
    // never exceeds ten pictures.
    for (int i = 0; i < std::max(stars, goal); ++i)
        addSpriteFrame(m_task,
                       i >= stars  ? "d616.png"
                       : i >= goal ? "d617.png"
                                   : "d468.png",
                       at(1) + CCPoint{8 + 20 * float(i), 0});

    addRow(m_task, {{name, Lime}, {text.childAt("String", 1).text("TextValue"), Straw}}, at(2), 18, 0);
    addRow(m_task,
           {{to_str(day.progress) + "/" + to_str(day.targetCount), Lime},
            {game_str("dialog.task.text1"), Straw},
            {to_str(day.targetCount) + game_str("dialog.task.text3"), Lime},
            {name + game_str("dialog.task.text2"), Straw}},
           at(3), 18, 0);
}

void CCDaylyTaskDialog::OnClick(int tag) {
    if (tag == Draw) return drawReward();
    // Finishing and refreshing block each other while either reply is due, since both replace the
    // task on display.
    if (isAsking(S_2_C_COMPLETE_TASK_IMMEDIATELY, S_2_C_REFRESH_DAY_TASK)) return;
    if (tag == Refresh && G::dayTask.freeRefreshes > 0) return sendAction(Refresh);
    pay(tag);
}

// Both actions start from 10 and differ only in the discount. Any action other than Finish is
// priced as a refresh.
int64_t CCDaylyTaskDialog::priceOf(int action) const {
    return G::s_getDiscountedValue(action == Finish ? Discount::TaskCompletion : Discount::TaskRefresh, 10);
}
void CCDaylyTaskDialog::pay(int action) {
    const bool finishes = action == Finish;
    const auto agreed = [this, action] {
        // Gold is checked only after the player agrees, and the price is read again here, because
        // both may have changed while the question was open.
        if (int64_t(G::charInfo.gold) < priceOf(action)) return tell(game_str("dialog.task.text7"), OneLine, 100);
        sendAction(action);
    };
    askOnce(finishes ? CostNotice::TaskCompletion : CostNotice::TaskRefresh, agreed,
            {.spent = {finishes ? "sysset.notice.text31" : "sysset.notice.text30", priceOf(action)}})
        ->buyNotice(finishes ? "dialog.task.text5" : "dialog.task.text6", priceOf(action))
        ->whilePriced([this, action] { return priceOf(action); }, [this, action] { pay(action); });
}
void CCDaylyTaskDialog::sendAction(int action) {
    if (action == Finish)
        request(Packet_C2S_CompleteTaskImmediately(), {S_2_C_COMPLETE_TASK_IMMEDIATELY}, &CCDaylyTaskDialog::answered,
                Quietly);
    else
        request(Packet_C2S_RefreshDayTask(), {S_2_C_REFRESH_DAY_TASK}, &CCDaylyTaskDialog::answered, Quietly);
}

void CCDaylyTaskDialog::drawReward() {
    request(
        Packet_C2S_DrawDayTaskReward(), {S_2_C_DRAW_DAY_TASK_REWARD},
        [this, taskId = G::dayTask.taskId, count = G::dayTask.targetCount] { rewarded(taskId, count); }, Quietly);
    for (CCMenuItem* button : m_rewardButtons) disableUntilAnswered(button, S_2_C_DRAW_DAY_TASK_REWARD);
}
// Refreshes the dialog first, then shows up to three notices: the task's own reward, an item, and
// an etched reward. Each is skipped if there is none.
void CCDaylyTaskDialog::rewarded(int taskId, int count) {
    answered();
    const std::string youGet = game_str("dialog.task.text4");
    const auto notice = [&](const std::string& reward) { toast(youGet + reward, Leaf, {411, 205}); };

    // Rewards are listed by target count from 1, so a count of 3 reads the entry at index 2.
    const CCXMLData reward = CCDataTools::getTaskInfo(taskId).childAt("Reward", count - 1);
    const int type = reward.number("costType"), value = reward.number("value");
    const int amount = type == Reward::Merit ? CCDataTools::getBuildRewardValue(type, value) : value;
    // The amount grows with the player's level: 200 at level 50 is shown as 10000.
    if (reward) notice(CCDataTools::getRewardInfoName(type) + "*" + to_str(amount * G::mainLevel()));
    if (G::daylyTaskRewardCostType) notice("[" + CCDataTools::getItemInfo(G::daylyTaskRewardValue).text("name") + "]");
    static constexpr const char* etchings[] = {"dialog.task.text8", "dialog.task.text9", "dialog.task.text10"};
    // The subtraction is unsigned, so a type below FirstEtching wraps to a huge number. It then
    // fails the `< 3` test below and is shown without a name.
    const size_t etching = size_t(G::daylyTaskEtchedRewardCostType) - Reward::FirstEtching;
    if (G::daylyTaskEtchedRewardCostType)
        notice(to_str(G::daylyTaskEtchedRewardValue) + (etching < 3 ? game_str(etchings[etching]) : ""));
}
