// How the generals stood in a victory that was shared.
#pragma once
#include "features/walkthroughs/ClearReport.h"
#include "ui/Dialog.h"

class FormationLayer : public Dialog {
public:
    explicit FormationLayer(const ClearReport& report);

private:
    void addGeneral(CCNode* slot, ClearReport::General general);
};
