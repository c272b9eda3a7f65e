// Asks how many rushes the stable is to make in a row.
#pragma once
#include "ui/CCDialogUiExt.h"

class AmountInput;
class HorseDialog;

class OneKeyTrain : public CCDialogUiExt<OneKeyTrain> {
public:
    void setPre(HorseDialog* stable);

private:
    void OnInit() override;
    void OnClick(int tag) override;

    Weak<HorseDialog> m_pre;
    AmountInput* m_count = nullptr;
};
