// A bulletin that the player reads before he chooses his server.
#pragma once
#include "ui/Dialog.h"

class CCGameStateNotice : public Dialog {
public:
    explicit CCGameStateNotice(const std::string& text);
};
