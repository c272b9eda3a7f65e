// Explains the buffs of battles. Its close button only hides it.
#pragma once
#include "ui/Dialog.h"

class CGameBufferShowLayer : public Dialog {
public:
    CGameBufferShowLayer();
    void menuCloseCallback(CCObject*) override { setVisible(false); }

private:
    void build();
};
