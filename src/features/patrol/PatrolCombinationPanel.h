// Lists the combinations of area, place and person that bring a special reward.
#pragma once
#include "ui/Dialog.h"

class PatrolCombinationPanel : public Dialog {
public:
    PatrolCombinationPanel();
};
