// A general of any quality but the third becomes a greater one.
#pragma once
#include "features/epiphany/EpiphanyDialog.h"

class CCSecondEpiphqnyDialog : public EpiphanyDialog {
public:
    CCSecondEpiphqnyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column, int quality);

private:
    void addFoods() override;
};
