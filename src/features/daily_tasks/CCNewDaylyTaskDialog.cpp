#include "features/daily_tasks/CCNewDaylyTaskDialog.h"

#include <algorithm>

#include "config/lookups/progress.h"
#include "features/daily_tasks/CCNewDaylyTaskList.h"
#include "state/daily_tasks.h"
#include "state/newDay.h"
#include "ui/CheckBox.h"
#include "ui/eachChange.h"

using namespace Protocol;

static const DialogTab<CCNewDaylyTaskDialog> NAMELESS{Tab::DailyTasks};

// True if another dialog is open above this one.
static bool isCovered(const CCNode* dialog) {
    const CCNode* scene = dialog->getParent();
    if (!scene) return false;
    const auto& all = scene->getChildren();
    return std::any_of(std::ranges::find(all, dialog) + 1, all.end(),
                       [](const CCNode* above) { return dynamic_cast<const Dialog*>(above); });
}

CCNewDaylyTaskDialog::CCNewDaylyTaskDialog() {
    CCMenu* menu = add(this, make<MyMenu>(), {}, 1);
    m_doubleToggle = addCheckBox(*this, menu, {0, {"c206_1.png", "c206_1.png"}, "", {435, 455}}, [this](CCObject*) {
        request(Packet_C2S_TaskSelectDoubleReward(), {S_2_C_TASK_SELECT_DOUBLE_REWARD},
                &CCNewDaylyTaskDialog::showDoubleReward);
    });
    addLabel(m_doubleToggle, game_str("day.task.text101"), {150, middle(m_doubleToggle).y}, Yellow, 20);
    m_doubleToggle->setScale(0.7f);
    show(m_doubleToggle, false);
    await({S_2_C_TASK_SELECT_DOUBLE_REWARD}, &CCNewDaylyTaskDialog::showDoubleReward, EachTime);
    load();
    eachChange(
        this, [this] { return std::pair(countedDay(), isCovered(this)); },
        [this] {
            if (!isCovered(this)) load();
        });
}

void CCNewDaylyTaskDialog::load() {
    request(Packet_C2S_LoadNewDayTask(), {S_2_C_LOAD_NEW_DAY_TASK}, &CCNewDaylyTaskDialog::refreshList);
}
void CCNewDaylyTaskDialog::refreshList() {
    discard(m_taskList);
    if (CCDataTools::getTaskInfoByTypeAndLevel(G::mainLevel()).empty()) return;
    m_taskList = addList(make<CCNewDaylyTaskList>(this), {45, 10}, {700, 420}, 1);
    show(m_doubleToggle, true);
    showDoubleReward();
}
void CCNewDaylyTaskDialog::showDoubleReward() { tick(m_doubleToggle, G::s_LoadNewDayTask.doubleReward == 1); }
