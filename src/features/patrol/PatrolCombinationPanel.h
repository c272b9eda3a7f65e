// Which area, location and person bring which reward together.
#pragma once
#include "ui/Dialog.h"

class PatrolCombinationPanel : public Dialog {
public:
    PatrolCombinationPanel();
};
