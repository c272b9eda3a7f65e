// Asks the player how many portions of five soul points he wants to feed to the beasts.
#pragma once
#include "ui/CCDialogUiExt.h"

class AmountBox;

class CCNewGeneralSoulInjectDialog : public CCDialogUiExt<CCNewGeneralSoulInjectDialog> {
    void OnInit() override;
    void OnClick(int) override;
    void OnTick() override;
    void show(int count);
    static int32_t most();

    AmountBox* m_box = nullptr;
    CCLabel* m_summary = nullptr;
};
