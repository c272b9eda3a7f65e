// Shows the positions of the generals in a shared victory.
#pragma once
#include "features/walkthroughs/ClearReport.h"
#include "ui/Dialog.h"

class FormationLayer : public Dialog {
public:
    explicit FormationLayer(const ClearReport& report);

private:
    void addGeneral(CCNode* slot, ClearReport::General general);
};
