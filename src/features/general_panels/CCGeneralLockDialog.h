// The player limits the number of soldiers that a general leads. The dialog's model must contain "general_id",
// "current_soldiers", "max_soldiers" and "limit_soldier_num".
#pragma once
#include "ui/CCDialogUiExt.h"

class AmountInput;

class CCGeneralLockDialog : public CCDialogUiExt<CCGeneralLockDialog> {
private:
    enum { Cancel, Confirm };

    void OnInit() override;
    void OnClick(int tag) override;
    void sendLimit();

    AmountInput* m_soldierNum = nullptr;
};
