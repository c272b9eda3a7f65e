// Asks whether the player wants to leave the game.
#pragma once
#include "ui/Dialog.h"

class DExitAlert : public Dialog {
public:
    DExitAlert();

    // The platform has logged in an account (`loginOk`) or registered one (`registOk`) while this box was open. The
    // game continues with that account.
    void loginOk(const std::string& name);
    static void registOk(const std::string& name);
};
