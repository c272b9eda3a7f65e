// How many soldiers a general may lead at most. The model tells of him: "general_id", "current_soldiers",
// "max_soldiers" and "limit_soldier_num".
#pragma once
#include "ui/CCDialogUiExt.h"

class AmountInput;

class CCGeneralLockDialog : public CCDialogUiExt<CCGeneralLockDialog> {
private:
    enum { Cancel, Confirm };

    void OnInit() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    void sendLimit();

    AmountInput* m_soldierNum = nullptr;
};
