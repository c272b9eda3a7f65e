// The arena ring and the battle for the throne.
#pragma once
#include "ui/Dialog.h"

class CCChallengeCupDialog : public Dialog {
public:
    enum Mode { Ring, Throne };
    explicit CCChallengeCupDialog(int mode);
};
