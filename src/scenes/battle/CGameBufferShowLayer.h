// Explains the buffs of battles. The close button only hides the dialog, so that it needn't be built again.
#pragma once
#include "ui/Dialog.h"

class CGameBufferShowLayer : public Dialog {
public:
    CGameBufferShowLayer();
    void menuCloseCallback(CCObject*) override { setVisible(false); }

private:
    void build();
};
