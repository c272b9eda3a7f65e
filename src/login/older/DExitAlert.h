// Asks whether the player wants to leave the game.
#pragma once
#include "ui/Dialog.h"

class DExitAlert : public Dialog {
public:
    DExitAlert();

    // In some editions, the platform can log in or register an account while this box is open. The game continues with
    // it.
    void loginOk(const std::string& name);
    static void registOk(const std::string& name);
};
