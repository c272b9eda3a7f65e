#include "state/daily_tasks.h"

#include <algorithm>

#include "net/Handlers.h"
#include "net/send.h"
#include "state/income_finder.h"

using namespace Protocol;

namespace {

void orderTasks() {
    G::taskInfoMap.clear();
    for (const TaskInfo& task : G::taskInfos) G::taskInfoMap[task.taskId] = task;
    std::ranges::stable_sort(G::taskInfos, G::taskCmp);
}
void load_main_task(const Packet_S2C_LoadMainTask& message) {
    G::taskInfos = message.tasks;
    orderTasks();
}
void draw_main_task_reward(const Packet_S2C_DrawMainTaskReward& message) {
    const auto forgetTask = [](uint16_t id) {
        std::erase_if(G::taskInfos, [id](auto& one) { return one.taskId == id; });
    };
    forgetTask(message.taskId);
    // The list may already contain the new tasks, and must not have them twice.
    for (const TaskInfo& next : message.next) {
        forgetTask(next.taskId);
        G::taskInfos.push_back(next);
    }
    orderTasks();
}

void selectTaskDoubleReward(const Packet_S2C_SelectTaskDoubleReward& message) {
    G::s_LoadNewDayTask.doubleReward = message.doubleReward;
}

void draw_day_task_reward(const Packet_S2C_DrawDayTaskReward& message) {
    G::daylyTaskRewardCostType = message.rewardCostType;
    G::daylyTaskRewardValue = int32_t(message.rewardValue);
    G::daylyTaskEtchedRewardCostType = message.etchedRewardCostType;
    G::daylyTaskEtchedRewardValue = int32_t(message.etchedRewardValue);
    auto& task = G::dayTask;
    task.taskId = message.taskId;
    task.targetCount = message.targetCount;
    task.starLevel = message.starLevel;
    task.progress = 0;
    if (task.remainingTimes > 0) --task.remainingTimes;
}
void complete_task_immediately(const Packet_S2C_CompleteTaskImmediately& message) {
    if (message.result != 0) return;
    G::dayTask.progress = G::dayTask.targetCount;
    if (message.starLevel >= 1 && message.starLevel <= 10) G::dayTask.starLevel = message.starLevel;
}
void refresh_day_task(const Packet_S2C_RefreshDayTask& message) {
    auto& task = G::dayTask;
    task.taskId = message.taskId;
    task.targetCount = message.targetCount;
    task.progress = 0;
    if (task.freeRefreshes > 0) --task.freeRefreshes;
}

void load_day_task(const Packet_S2C_LoadDayTask&) { G::s_findInfoState[G::Findable::DailyTask] = 1; }

const Handlers NAMELESS{
    keep<&G::dayTask, load_day_task>(S_2_C_LOAD_DAY_TASK),
    take<load_main_task>(S_2_C_LOAD_MAIN_TASK),
    take<draw_main_task_reward>(S_2_C_DRAW_MAIN_TASK_REWARD),
    take<draw_day_task_reward>(S_2_C_DRAW_DAY_TASK_REWARD),
    take<complete_task_immediately>(S_2_C_COMPLETE_TASK_IMMEDIATELY),
    take<refresh_day_task>(S_2_C_REFRESH_DAY_TASK),
    keep<&G::s_LoadNewDayTask>(S_2_C_LOAD_NEW_DAY_TASK),
    keep<&G::s_DrawNewDayTaskReward>(S_2_C_DRAW_NEW_DAY_TASK_REWARD),
    keep<&G::s_NewDayTaskNotice>(S_2_C_NEW_DAY_TASK_NOTICE),
    keep<&G::s_SelectTaskDoubleReward, selectTaskDoubleReward>(S_2_C_TASK_SELECT_DOUBLE_REWARD),
};
const Until NAMELESS(EachLogin, G::taskInfos, G::taskInfoMap);
const Until NAMELESS(NewDay, [] { send(Packet_C2S_LoadDayTask()); });

}  // namespace
