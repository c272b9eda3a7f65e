// Shows or hides the button for the target tasks on the map's overlay. Draws nothing itself.
#pragma once
#include "ui/Widgets.h"

class TargetTaskControl : public CCLayer, public Widgets {
public:
    explicit TargetTaskControl(CCMenuItem* button);

private:
    void TargetTaskSchedule();

    const Weak<CCMenuItem> m_targetItem;
};
