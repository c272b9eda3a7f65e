// The help page of the school.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCChildNoticeInstructionDialog : public CCDialogUiExt<CCChildNoticeInstructionDialog> {
    void OnInit() override;
};
