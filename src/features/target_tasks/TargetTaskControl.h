// Keeps the overlay's button for the target tasks in step with the lists that the server sends. Draws nothing.
#pragma once
#include "ui/Widgets.h"

class TargetTaskControl : public CCLayer, public Widgets {
public:
    explicit TargetTaskControl(CCMenuItem* button);

private:
    void TargetTaskSchedule();

    const Weak<CCMenuItem> m_targetItem;
};
