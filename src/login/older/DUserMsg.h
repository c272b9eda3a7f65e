// The panels that show the account after the older login. One button opens the list of servers, another one quits the
// game.
#pragma once
#include "ui/FormDialog.h"

struct PlayerData;

class AccountPanel : public FormDialog {
protected:
    AccountPanel();
};

// For an account with roles. Shows the one that the player has on the current server.
class DUserMsg : public AccountPanel {
public:
    DUserMsg();

private:
    void showRole(const PlayerData* role);
};

// For an account without roles. Two more buttons enter the current server with the device's login name.
class DUserMsg2 : public AccountPanel {
public:
    DUserMsg2();

private:
    void enter();
};
