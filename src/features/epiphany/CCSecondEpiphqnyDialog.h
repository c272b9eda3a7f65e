// The `EpiphanyDialog` for generals of all qualities except 3.
#pragma once
#include "features/epiphany/EpiphanyDialog.h"

class CCSecondEpiphqnyDialog : public EpiphanyDialog {
public:
    CCSecondEpiphqnyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column, int quality);

private:
    void addFoods() override;
};
