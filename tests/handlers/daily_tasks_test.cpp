// Tests messages about the main tasks and the tasks of the day.

#include "state/daily_tasks.h"

#include "support/PlayerTest.h"

using namespace Protocol;
namespace G = GlobelValue;

namespace {

struct TaskMessages : ServerTest {
    std::vector<int> ids() {
        std::vector<int> all;
        for (const TaskInfo& task : G::taskInfos) all.push_back(task.taskId);
        return all;
    }
    // Checks the task of the day. The values are in the order of the fields below.
    void expectDay(std::initializer_list<int> values) {
        const auto& day = G::dayTask;
        EXPECT_EQ((std::vector<int>{day.starLevel, day.taskId, day.targetCount, day.progress, day.remainingTimes,
                                    day.freeRefreshes}),
                  std::vector<int>(values));
    }
};

TEST_F(TaskMessages, FinishedMainTasksAreListedFirst) {
    // Task 3 is done and comes first. Of the others, state 1 goes before state 2, and the equal
    // tasks 2 and 4 keep their order.
    arrives(
        "function task(id, done, state) return u16(id) .. u8(done) .. u8(state) end "
        "send(S_2_C_LOAD_MAIN_TASK, u8(4), task(1, 0, 2), task(2, 0, 1), task(3, 1, 2), task(4, 0, 1))");
    EXPECT_EQ(ids(), (std::vector{3, 2, 4, 1}));
    // The first message puts task 5 in place of task 3. The second no longer finds task 3, so it
    // must not add task 5 again.
    arrives(
        "send(S_2_C_DRAW_MAIN_TASK_REWARD, u16(3), u8(1), task(5, 1, 2)) "
        "send(S_2_C_DRAW_MAIN_TASK_REWARD, u16(3), u8(1), task(5, 1, 2))");
    EXPECT_EQ(ids(), (std::vector{5, 2, 4, 1}));
    arrives("send(S_2_C_DRAW_MAIN_TASK_REWARD, u16(77), u8(0))");
    EXPECT_EQ(ids(), (std::vector{5, 2, 4, 1}));
    EXPECT_EQ(G::taskInfoMap.size(), 4u);
}

TEST_F(TaskMessages, ClaimingTheRewardOfADailyTaskStartsTheNextOne) {
    arrives("send(S_2_C_LOAD_DAY_TASK, u8(3), u16(7), u8(5), u8(1), u8(1), u8(1))");
    arrives("send(S_2_C_COMPLETE_TASK_IMMEDIATELY, u8(1), u8(4))");  // the server has refused
    expectDay({3, 7, 5, 1, 1, 1});
    // A first byte of 0 means success: the progress jumps to the target, 5.
    arrives("send(S_2_C_COMPLETE_TASK_IMMEDIATELY, u8(0), u8(11))");
    expectDay({3, 7, 5, 5, 1, 1});
    // A refresh brings a new task and target, clears the progress and uses up the free refresh.
    arrives("send(S_2_C_REFRESH_DAY_TASK, u16(8), u8(2))");
    expectDay({3, 8, 2, 0, 1, 0});
    // No free refresh is left, so the number stays at 0 and doesn't go below it.
    arrives("send(S_2_C_REFRESH_DAY_TASK, u16(9), u8(2))");
    expectDay({3, 9, 2, 0, 1, 0});
    // The message carries both rewards, 13 and 4, and then the next task with its target and
    // stars. The remaining times fall from 1 to 0.
    arrives("send(S_2_C_DRAW_DAY_TASK_REWARD, u8(1), u32(13), u8(30), u32(4), u16(10), u8(1), u8(6))");
    expectDay({6, 10, 1, 0, 0, 0});
    EXPECT_EQ(G::daylyTaskRewardValue, 13);
    EXPECT_EQ(G::daylyTaskEtchedRewardValue, 4);
}

}  // namespace
