#include "features/daily_tasks/CCNewDaylyTaskList.h"

#include <algorithm>
#include <deque>

#include "config/lookups/progress.h"
#include "config/numberedKey.h"
#include "features/daily_tasks/CCNewDaylyTaskDialog.h"
#include "net/messages/character.h"
#include "state/daily_tasks.h"
#include "state/rewards.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

struct CCNewDaylyTaskList::Row {
    CCXMLData task;
    int progress, goal;
    bool isDone() const { return progress >= goal; }
};

static CCXMLData taskOfType(uint32_t taskType) {
    for (const CCXMLData& task : CCDataTools::getTaskInfoByTypeAndLevel(G::mainLevel()))
        if (uint32_t(task.number("taskType")) == taskType) return task;
    return {};
}
static std::string rewardText(const CCXMLData& task, int factor = 1) {
    const CCXMLData reward = task.child("Reward");
    const std::string name = CCDataTools::getRewardInfoName(reward.number("costType"));
    return name.empty() ? "" : name + "*" + to_str(reward.number("value") * factor);
}

CCSize CCNewDaylyTaskList::OnInit() {
    constexpr float rowHeight = 120;
    std::deque<Row> rows;
    for (const NewDayTask& today : G::s_LoadNewDayTask.tasks) {
        const CCXMLData task = taskOfType(today.taskType);
        if (!task) continue;
        const int goal = task.number("targetNum");
        const Row row{task, int(std::min(today.progress, uint32_t(goal))), goal};
        row.isDone() ? rows.push_front(row) : rows.push_back(row);
    }
    m_menu = add(m_content, make<MyMenu>(), {}, 2);
    float y = -85;
    for (const Row& row : rows) {
        addRow(row, y);
        y -= rowHeight;
    }
    return {0, rowHeight * float(rows.size())};
}

void CCNewDaylyTaskList::addRow(const Row& row, float y) {
    const int type = row.task.number("taskType");
    CCSprite* back = addSprite(m_content, row.isDone() ? "UI/a/a668_2.png" : "UI/a/a668_1.png", {375, y});
    CCSprite* plate = add(back, CCReourceManager::spriteWithFile("UI/a/a669.png"), {270, 80});
    addLabel(plate, row.task.child("Title").text("TextValue"), {145, 23}, Lime, 20);
    addLabel(back, to_str(row.progress) + "/" + to_str(row.goal), {510, 55}, White, AlignRight, 20);
    add(back, CCReourceManager::spriteWithFile("Image/" + row.task.text("taskIcon")), {85, 60}, 1);
    addLabel(back, game_str(numberedKey("day.task.text%d", type == 63 ? 93 : type), row.goal), {155, 45}, White,
             AlignLeft, 18);
    if (const std::string reward = rewardText(row.task); !reward.empty())
        addLabel(back, game_str("day.task.text100", reward), {155, 25}, Sand, AlignLeft, 20);

    constexpr ccColor3B captionColor{255, 204, 102};
    const CCPoint at{632, y - 3};
    if (row.isDone())
        addTextBtn(m_menu, {type, {"c235", 3}, "dialog.mail.text10", at, captionColor});
    else
        addTextBtn(m_menu, {type, "c47", "fight.force.text20", at, captionColor});
}

void CCNewDaylyTaskList::OnClick(int taskType) {
    const auto& tasks = G::s_LoadNewDayTask.tasks;
    const auto today = std::ranges::find(tasks, uint32_t(taskType), &NewDayTask::taskType);
    if (today == tasks.end()) return;
    if (today->progress >= uint32_t(taskOfType(today->taskType).number("targetNum")))
        menuGetRewardCallback(taskType);
    else
        menuGoToCallback(taskType);
}

void CCNewDaylyTaskList::menuGetRewardCallback(int taskType) {
    constexpr uint32_t goldForDouble = 20;
    if (G::s_LoadNewDayTask.doubleReward == 1 && G::charInfo.gold < goldForDouble)
        return refuse("rider.label.goldNotEnough");
    request(Packet_C2S_DrawNewDayTaskReward{uint32_t(taskType)}, {S_2_C_DRAW_NEW_DAY_TASK_REWARD},
            &CCNewDaylyTaskList::rewarded);
}
void CCNewDaylyTaskList::rewarded() {
    const auto& [taskType, result] = G::s_DrawNewDayTaskReward;
    if (result != 1) return refuse("day.task.text104");
    const std::string reward = rewardText(taskOfType(taskType), G::s_LoadNewDayTask.doubleReward == 1 ? 2 : 1);
    if (!reward.empty()) toast(game_str("day.task.text102", reward), Green);
    if (auto* button = static_cast<CCMenuItem*>(m_menu->getChildByTag(int(taskType)))) {
        getTextBtnLabel(button)->setString(game_str("day.task.text103"));
        button->setEnabled(false);
    }
    m_dialog->load();
}
