// Asks whether the player wants to leave the game.
#pragma once
#include "ui/Dialog.h"

class DExitAlert : public Dialog {
public:
    DExitAlert();

    // Call `loginOk` if the platform has logged in an account while this box was open, and `registOk` if it has
    // registered one. The game continues with that account.
    void loginOk(const std::string& name);
    static void registOk(const std::string& name);
};
