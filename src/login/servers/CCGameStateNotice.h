// Shows a bulletin on top of the server chooser.
#pragma once
#include "ui/Dialog.h"

class CCGameStateNotice : public Dialog {
public:
    explicit CCGameStateNotice(const std::string& text);
};
