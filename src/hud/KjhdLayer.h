// Pirates attack the harbour: the player chooses how his defence runs by itself.
#pragma once
#include "ui/Dialog.h"

class KjhdLayer : public Dialog {
public:
    KjhdLayer();

private:
    void OnClick(int option) override;
    void choose(int option);

    CCSprite* m_checkMark;
    int m_chosenIndex = 0;  // 1 to 3, 0 where he defends it himself
};
