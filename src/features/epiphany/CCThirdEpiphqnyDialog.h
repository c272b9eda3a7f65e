// The `EpiphanyDialog` for generals of quality 3.
#pragma once
#include "features/epiphany/EpiphanyDialog.h"

class CCThirdEpiphqnyDialog : public EpiphanyDialog {
public:
    CCThirdEpiphqnyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column, int quality);

private:
    void addFoods() override;
};
