// The gifts for those who play: once, for the time online and for the time away.
#pragma once
#include "ui/Dialog.h"

class CCRewardDialog : public Dialog {
public:
    enum Kind { Once, Online, Offline };
    explicit CCRewardDialog(int kind);
};
