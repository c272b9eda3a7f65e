// Shows the current role. From here, the player can change to another server or role, or leave the game.
#pragma once
#include "state/GameUserData.h"
#include "ui/PanelDialog.h"

class CCAccountManagerDialog : public PanelDialog {
public:
    CCAccountManagerDialog();
    void OnClick(int item) override;

    // Cancels the player's registration, after he has confirmed a warning.
    void menuDeleteRole();
    void waitDeleteRoleRes(float);

private:
    enum Item { Servers, ServersAndRoles, NewPassword, Leave };
    void waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
};

// Asks whether to log out and quit the game.
class CCAccountExitDialog : public Dialog {
public:
    CCAccountExitDialog();

    // For editions in which the channel can change the account. `waitlogin` opens the login scene after such a change.
    void waitlogin(float);
    void waitLoginRes(bool succeeded, int32_t code);

private:
    void leave();
};
