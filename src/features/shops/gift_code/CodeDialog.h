// The player types or pastes a code. The dialog stays open, so that he can enter another one.
#pragma once
#include "ui/Dialog.h"

class CodeDialog : public Dialog {
protected:
    CodeDialog(const std::string& prompt, float promptX, const std::string& text);
    virtual void redeem(const std::string& code) = 0;
};
