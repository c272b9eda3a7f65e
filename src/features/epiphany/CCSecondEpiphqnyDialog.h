// The epiphany dialog for generals of all qualities except the third.
#pragma once
#include "features/epiphany/EpiphanyDialog.h"

class CCSecondEpiphqnyDialog : public EpiphanyDialog {
public:
    CCSecondEpiphqnyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column, int quality);

private:
    void addFoods() override;
};
