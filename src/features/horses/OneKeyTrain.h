// A rush is a training that costs gold, and gives the horse experience at once. This dialog asks the player how many
// rushes the stable should run automatically.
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
