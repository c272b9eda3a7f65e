// Lists the rewards that a boss of the prison can give.
#pragma once
#include "ui/Dialog.h"

class CCMilleniumPrisonBossGoodsLayer : public Dialog {
public:
    CCMilleniumPrisonBossGoodsLayer();

private:
    void build();
    void OnClick(int) override { menuCloseCallback(); }
};
