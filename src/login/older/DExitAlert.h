// Asks whether the player wants to leave the game.
#pragma once
#include "ui/Dialog.h"

class DExitAlert : public Dialog {
public:
    DExitAlert();

    // For other editions. `loginOk` opens the account panel for this login name. `registOk` logs in to the game server
    // with it.
    void loginOk(const std::string& name);
    static void registOk(const std::string& name);
};
