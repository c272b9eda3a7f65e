// Asks whether the player wants to leave the game.
#pragma once
#include "ui/Dialog.h"

class DExitAlert : public Dialog {
public:
    DExitAlert();

    // For other editions. With this login name, `loginOk` opens the account panel, and `registOk` logs in again.
    void loginOk(const std::string& name);
    static void registOk(const std::string& name);
};
