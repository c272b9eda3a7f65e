// The dialog in which the player can choose an automatic defence before pirates attack the harbour.
#pragma once
#include "ui/Dialog.h"

class KjhdLayer : public Dialog {
public:
    KjhdLayer();

private:
    void OnClick(int option) override;
    void choose(int option);

    CCSprite* m_checkMark;
    int m_chosenIndex = 0;  // 1 to 3; 0 if the automatic defence is off
};
