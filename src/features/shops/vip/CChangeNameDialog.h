// The player pays gold to change his name. This requires a new login.
#pragma once
#include "ui/RenameDialog.h"

class CChangeNameDialog : public RenameDialog {
public:
    CChangeNameDialog();

private:
    void menuRandomCallBack() override;
    void menuOKCallBack() override;
    void rename(const std::string& name);
    void renamed();
};
