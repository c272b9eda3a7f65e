// Asks whether the player wants to leave the game.
#pragma once
#include "ui/Dialog.h"

class DExitAlert : public Dialog {
public:
    DExitAlert();

    // What it does for an account that the platform has logged in, or made, meanwhile.
    void loginOk(const std::string& name);
    static void registOk(const std::string& name);
};
