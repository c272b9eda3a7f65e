// Shows or hides the overlay's button for the target tasks. Draws nothing itself.
#pragma once
#include "ui/Widgets.h"

class TargetTaskControl : public CCLayer, public Widgets {
public:
    explicit TargetTaskControl(CCMenuItem* button);

private:
    void TargetTaskSchedule();

    const Weak<CCMenuItem> m_targetItem;
};
