// The role in use, and the ways to another server, role or account.
#pragma once
#include "app/GameUserData.h"
#include "ui/PanelDialog.h"

class CCAccountManagerDialog : public PanelDialog {
public:
    CCAccountManagerDialog();
    void OnClick(int item) override;

    // The account leaves the platform for good, after a warning.
    void menuDeleteRole();
    void waitDeleteRoleRes(float);

private:
    enum Item { Servers, ServersAndRoles, NewPassword, Leave };
    void waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
};

// Leaves the account and the game.
class CCAccountExitDialog : public Dialog {
public:
    CCAccountExitDialog();

    // Another account, which the channel logs in.
    void waitlogin(float);
    void waitLoginRes(bool succeeded, int32_t code);

private:
    void leave();
};
