/*
 * Ranks tasks for sorting: state 2 and finished, then state 1, then state 2 and unfinished, then
 * others.
 */
#include "state/daily_tasks.h"

bool GlobelValue::taskCmp(const Protocol::TaskInfo& a, const Protocol::TaskInfo& b) {
    const auto rank = [](const Protocol::TaskInfo& task) {
        const bool accepted = task.state == 2;
        return accepted && task.finished == 1 ? 0 : task.state == 1 ? 1 : accepted && task.finished == 0 ? 2 : 3;
    };
    return rank(a) < rank(b);
}
