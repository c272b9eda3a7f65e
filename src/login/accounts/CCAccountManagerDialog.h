// Shows the current role. The player can change to another server or role here, or log out.
#pragma once
#include "app/GameUserData.h"
#include "ui/PanelDialog.h"

class CCAccountManagerDialog : public PanelDialog {
public:
    CCAccountManagerDialog();
    void OnClick(int item) override;

    // Cancels the player's registration at an outside platform, like a messenger. Before that, a box warns him that he
    // will lose all his data in the game.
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

    // In some editions, the channel can change the account. `waitlogin` waits for the end of the change, and then opens
    // the login scene. `waitLoginRes` takes the result of a login, and enters the game with the new account.
    void waitlogin(float);
    void waitLoginRes(bool succeeded, int32_t code);

private:
    void leave();
};
