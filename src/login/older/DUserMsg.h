// The panels of an account that has logged in the older way: to its servers, and out of the game.
#pragma once
#include "ui/FormDialog.h"

struct PlayerData;

class AccountPanel : public FormDialog {
protected:
    AccountPanel();
};

// With the role that the player has here.
class DUserMsg : public AccountPanel {
public:
    DUserMsg();

private:
    void showRole(const PlayerData* role);
};

// For an account that plays nowhere yet: enters the current server with the login of the device.
class DUserMsg2 : public AccountPanel {
public:
    DUserMsg2();

private:
    void enter();
};
