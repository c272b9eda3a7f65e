// Asks how many times five soul points are to be fed to the beasts.
#pragma once
#include "ui/CCDialogUiExt.h"

class AmountInput;

class CCNewGeneralSoulInjectDialog : public CCDialogUiExt<CCNewGeneralSoulInjectDialog> {
    enum { Inject = 1, Cancel };
    static constexpr int SoulsEach = 5;

    void OnInit() override;
    void OnClick(int tag) override;

    AmountInput* m_count = nullptr;
};
