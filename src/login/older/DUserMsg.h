// The panels that the older login opens: one for an account with roles, and one for an account without.
#pragma once
#include "ui/FormDialog.h"

struct PlayerData;

class AccountPanel : public FormDialog {
protected:
    AccountPanel();
};

// Shows the player's current role or, if the account doesn't have it, the account's first role.
class DUserMsg : public AccountPanel {
public:
    DUserMsg();

private:
    void showRole(const PlayerData* role);
};

// For an account without roles. The player can enter the current server with the login name that the device has stored.
class DUserMsg2 : public AccountPanel {
public:
    DUserMsg2();

private:
    void enter();
};
