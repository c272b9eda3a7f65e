#include "features/daily_tasks/CCMainTaskDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/names.h"
#include "engine/Sound.h"
#include "net/messages/character.h"
#include "state/daily_tasks.h"
#include "state/PlayerQueries.h"
#include "state/rewards.h"

using namespace Protocol;

static const DialogTab<CCMainTaskDialog> NAMELESS{Tab::MainTasks};

enum { Claim = 1, Accept, Cancel };
enum State : uint8_t { Open = 1, Accepted };
static constexpr char CollectSound[] = "Sound/5-Collect.mp3";
static constexpr CCPoint ListAt{13, 18}, InfoAt{172, 18};

// Leaves out tasks that are missing in the tables.
static std::vector<TaskInfo> shownTasks() {
    std::vector<TaskInfo> tasks = G::taskInfos;
    std::erase_if(tasks, [](const TaskInfo& task) { return !CCDataTools::getTaskInfo(task.taskId); });
    return tasks;
}

CCSize TaskListPanel::OnInit() {
    constexpr float rowHeight = 51;
    CCMenu* menu = add(m_content, make<MyMenu>());
    const std::vector<TaskInfo> tasks = shownTasks();
    float y = -37;
    for (int row = 0; row < int(tasks.size()); ++row, y -= rowHeight) {
        const TaskInfo& task = tasks[size_t(row)];
        CCMenuItem* item = addTextBtn(menu, {row, {"c75_1.png", "c75_2.png", "c75_2.png"}, "", {70, y}});
        item->setEnabled(row != m_selected);
        const CCSize size = item->getContentSize();
        addLabel(item, CCDataTools::getTaskInfo(task.taskId).child("Title").text("TextValue"), {18, size.height / 2},
                 Straw, AlignLeft);
        const char* mark = task.state == Open ? "d466.png" : task.finished ? "d470.png" : "d469.png";
        addSpriteFrame(item, mark, {size.width - 20, size.height / 2});
    }
    return {0, rowHeight * float(tasks.size())};
}

CCMainTaskDialog::CCMainTaskDialog() {
    Sound::preloadEffect(CollectSound);
    CCSprite* list = addSprite(this, "UI/a/a185.png", ListAt, BottomLeft);
    const CCSize size = list->getContentSize();
    addLabel(list, game_str("dialog.maintask.title1"), {size.width / 2, size.height - 11}, Straw, 14);
    buildInfo();
    request(Packet_C2S_LoadMainTask(), {S_2_C_LOAD_MAIN_TASK}, &CCMainTaskDialog::loaded);
}
CCMainTaskDialog::~CCMainTaskDialog() { Sound::unloadEffect(CollectSound); }

void CCMainTaskDialog::buildInfo() {
    m_infoPanel = addSprite(this, "UI/a/a183.png", InfoAt, BottomLeft);
    static constexpr Caption captions[] = {{"dialog.maintask.label1", {50, 350}, White, AlignCentre, 18},
                                           {"dialog.maintask.label2", {50, 300}, White, AlignCentre, 18},
                                           {"dialog.maintask.label3", {50, 250}, White, AlignCentre, 18},
                                           {"dialog.maintask.label4", {50, 100}, White, AlignCentre, 18}};
    addCaptions(m_infoPanel, captions);
    const auto addFrame = [this](const char* picture, float y) { return addSprite(m_infoPanel, picture, {320, y}); };
    CCSprite *title = addFrame("UI/a/a181.png", 350), *stars = addFrame("UI/a/a181.png", 300),
             *text = addFrame("UI/a/a182.png", 200), *reward = addFrame("UI/a/a181.png", 100);
    const float line = middle(title).y;
    m_titleLabel = addLabel(title, "", {15, line}, Straw, AlignLeft, 18);
    for (size_t i = 0; i < m_stars.size(); ++i)
        m_stars[i] = addSpriteFrame(stars, "d468.png", {20 + 24 * float(i), line});
    m_descLabel = addMultiLineLabel(text, "", {450, 0}, {15, 128}, Straw, AlignLeft, 18, TopLeft);
    m_rewardLabel = addLabel(reward, "", {15, line}, White, AlignLeft, 18);

    CCMenu* menu = add(m_infoPanel, make<MyMenuNotPass>());
    const CCPoint at{middle(m_infoPanel).x, 40};
    m_rewardButton = addTextBtn(menu, {Claim, "c48", "dialog.maintask.label5", at, Cream});
    m_acceptButton = addTextBtn(menu, {Accept, "c48", "dialog.maintask.label6", at, Cream});
    m_cancelButton = addTextBtn(menu, {Cancel, "c48", "dialog.maintask.label7", at, Cream});
    m_infoPanel->setVisible(false);
}

void CCMainTaskDialog::loaded() {
    updateList();
    for (const uint32_t change : {S_2_C_LOAD_MAIN_TASK, S_2_C_DRAW_MAIN_TASK_REWARD})
        await({change}, &CCMainTaskDialog::followShownTask, EachTime);
}
void CCMainTaskDialog::updateList() { choose(m_selectedRow); }
// Keeps the same task selected when the server changes the list, unless the task is gone.
void CCMainTaskDialog::followShownTask() {
    const std::vector<TaskInfo> tasks = shownTasks();
    const auto shown = std::ranges::find(tasks, m_shownTaskId, &TaskInfo::taskId);
    choose(shown == tasks.end() ? m_selectedRow : int(shown - tasks.begin()));
}
void CCMainTaskDialog::choose(int row) {
    const std::vector<TaskInfo> tasks = shownTasks();
    m_selectedRow = std::clamp(row, 0, std::max(0, int(tasks.size()) - 1));
    const bool isRedrawn = m_listPanel;
    const float scrolled = isRedrawn ? m_listPanel->getContentOffset().y : 0;
    discard(m_listPanel);
    m_listPanel = addList(make<TaskListPanel>(m_selectedRow, Callback<int>(this, &CCMainTaskDialog::choose)), {13, 30},
                          {200, 370}, 1);
    if (isRedrawn) m_listPanel->setContentOffset({0, scrolled});
    m_infoPanel->setVisible(!tasks.empty());
    if (!tasks.empty()) updateTaskInfo(tasks[size_t(m_selectedRow)].taskId);
}

static std::string rewardOf(int taskId) {
    const CCXMLData reward = CCDataTools::getTaskInfo(taskId).child("Reward");
    return CCDataTools::getRewardInfoName(reward.number("costType")) + "*" + reward.text("value");
}
void CCMainTaskDialog::updateTaskInfo(int taskId) {
    const CCXMLData task = CCDataTools::getTaskInfo(taskId);
    m_shownTaskId = taskId;
    m_titleLabel->setString(task.child("Title").text("TextValue"));
    for (int i = 0; i < int(m_stars.size()); ++i) m_stars[size_t(i)]->setVisible(i < task.number("level"));
    m_rewardLabel->setString(rewardOf(taskId));
    std::string text;
    for (const CCXMLData& piece : CCDataTools::getTaskTextInfo(task.child("Content").text("ident")).children("String"))
        text += piece.text("TextValue");
    m_descLabel->setString(text);

    const TaskInfo& info = G::taskInfoMap[uint16_t(taskId)];
    show(m_acceptButton, info.state == Open);
    show(m_rewardButton, info.state == Accepted && info.finished);
    show(m_cancelButton, info.state == Accepted && !info.finished);
}

void CCMainTaskDialog::OnClick(int tag) {
    // Ignore the second tap of a double tap. After the first tap, the dialog may already show another task, with the
    // same button. `isSecondTap` would go too far: it would also ignore "Accept" after a quick tap on "Take".
    if (tag != Claim && m_taps.noteHastyTap(tag)) return;
    const auto taskId = uint16_t(m_shownTaskId);
    switch (tag) {
        case Claim: return claim();
        case Accept: send(Packet_C2S_AcceptMainTask{taskId}); return setState(Accepted);
        case Cancel: send(Packet_C2S_CancelMainTask{taskId}); return setState(Open);
    }
}
// The server doesn't answer when the player accepts or cancels a task. So the game stores the new state itself.
void CCMainTaskDialog::setState(uint8_t state) {
    const auto task = std::ranges::find(G::taskInfos, m_shownTaskId, &TaskInfo::taskId);
    if (task == G::taskInfos.end()) return;
    task->state = state;
    G::taskInfoMap[task->taskId] = *task;
    std::ranges::stable_sort(G::taskInfos, G::taskCmp);
    updateList();
}

void CCMainTaskDialog::claim() {
    const CCXMLData reward = CCDataTools::getTaskInfo(m_shownTaskId).child("Reward");
    if (reward.number("costType") == Reward::Silver && reward.number("value") > silverRoom())
        return toast(game_str("dialog.maintask.error1"), Red, {472, 148});
    request(Packet_C2S_DrawMainTaskReward{uint16_t(m_shownTaskId)}, {S_2_C_DRAW_MAIN_TASK_REWARD},
            [this, taskId = m_shownTaskId] { claimed(taskId); });
}
void CCMainTaskDialog::claimed(int taskId) {
    toast(rewardOf(taskId), Leaf, {472, 148});
    Sound::playEffect(CollectSound);
}
