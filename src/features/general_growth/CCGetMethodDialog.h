// Tells where an item is to be found: `itemId` in its model.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCGetMethodDialog : public CCDialogUiExt<CCGetMethodDialog> {
    void OnInit() override;
};
