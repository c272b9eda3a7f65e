#include "features/target_tasks/TargetTaskControl.h"

#include "net/Mark.h"
#include "net/messages/events.h"
#include "scenes/CCMainCtiyScene.h"
#include "scenes/CCSeaCityScene.h"
#include "state/event_states.h"

TargetTaskControl::TargetTaskControl(CCMenuItem* button) : m_targetItem(button) {
    // `when` also reacts to a list of tasks that arrived while this scene was opening. `await` would ignore it.
    when([] { return takeMark(S_2_C_LOAD_NEW_TASK); }, &TargetTaskControl::TargetTaskSchedule, EachTime);
}

void TargetTaskControl::TargetTaskSchedule() {
    const bool isOutgrown = G::mainLevel() > 100;
    const bool hasTasks = !G::targetTask.tasks.empty();
    const bool isAtHome = dynamic_cast<CCMainCtiyScene*>(getParent()) || dynamic_cast<CCSeaCityScene*>(getParent());
    if (m_targetItem) show(m_targetItem.get(), !isOutgrown && hasTasks && isAtHome);
    if (isOutgrown) removeFromParent();
}
