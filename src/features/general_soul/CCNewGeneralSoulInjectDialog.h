// Asks how many times five soul points are to be fed to the beasts.
#pragma once
#include "ui/CCDialogUiExt.h"

class AmountInput;

class CCNewGeneralSoulInjectDialog : public CCDialogUiExt<CCNewGeneralSoulInjectDialog> {
    enum { Inject = 1, Cancel };

    void OnInit() override;
    void OnClick(int tag) override;
    void OnTick() override;
    static int32_t most();

    AmountInput* m_count = nullptr;
    CCMenuItem* m_inject = nullptr;
};
