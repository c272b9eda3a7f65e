// What a boss of the prison may leave to those who beat him.
#pragma once
#include "ui/Dialog.h"

class CCMilleniumPrisonBossGoodsLayer : public Dialog {
public:
    CCMilleniumPrisonBossGoodsLayer();

private:
    void build();
    void OnClick(int) override { menuCloseCallback(); }
};
