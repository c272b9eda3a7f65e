// A code that the player types or pastes. The dialog stays open for the next one.
#pragma once
#include "ui/Dialog.h"

class CodeDialog : public Dialog {
protected:
    CodeDialog(const std::string& prompt, float promptX, const std::string& text);
    virtual void redeem(const std::string& code) = 0;
};
