// The help page of the stable.
#pragma once
#include "ui/CCDialogUiExt.h"

class HorseHelpDialog : public CCDialogUiExt<HorseHelpDialog> {
    void OnInit() override;
};
