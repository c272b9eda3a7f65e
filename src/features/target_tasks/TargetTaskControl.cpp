#include "features/target_tasks/TargetTaskControl.h"

#include "app/GlobelValue.h"
#include "net/messages/events.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/event_states.h"

TargetTaskControl::TargetTaskControl(CCMenuItem* button) : m_targetItem(button) {
    await({S_2_C_LOAD_NEW_TASK}, &TargetTaskControl::TargetTaskSchedule, EachTime);
}

void TargetTaskControl::TargetTaskSchedule() {
    const bool isOutgrown = GlobelValue::buildingLevel(0) > 100;
    const bool hasTasks = !GlobelValue::targetTask.tasks.empty();
    if (m_targetItem) show(m_targetItem.get(), !isOutgrown && hasTasks && dynamic_cast<CCMainCtiyScene*>(getParent()));
    if (isOutgrown) removeFromParent();
}
