// Asks whether the player wants to leave the game.
#pragma once
#include "ui/Dialog.h"

class DExitAlert : public Dialog {
public:
    DExitAlert();

    // For accounts of an outside platform. `loginOk` shows an account that has just logged in there. `registOk` enters
    // the game with an account that has just been registered.
    void loginOk(const std::string& name);
    static void registOk(const std::string& name);
};
