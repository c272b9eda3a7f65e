// The panels that show the account after the older login. One button opens the list of servers, another one asks
// whether to quit the game.
#pragma once
#include "ui/FormDialog.h"

struct PlayerData;

class AccountPanel : public FormDialog {
protected:
    AccountPanel();
};

// For an account with roles. Shows the player's current role or, if the list lacks it, the first role of the list.
class DUserMsg : public AccountPanel {
public:
    DUserMsg();

private:
    void showRole(const PlayerData* role);
};

// For an account without roles. Two more buttons enter the current server with the login name that the device has
// stored.
class DUserMsg2 : public AccountPanel {
public:
    DUserMsg2();

private:
    void enter();
};
