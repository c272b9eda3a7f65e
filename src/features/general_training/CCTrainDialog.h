// The dialog in which the player trains his generals on land.
#pragma once
#include "ui/CCDialogBase1.h"

class CCGeneralsPanel;
class TrainInfoPanel;

class CCTrainDialog : public CCDialogBase1 {
public:
    CCTrainDialog();

private:
    void OnClick(int) override { addSlot(); }
    void loadGenerals();
    void trainTimer(float);
    void addSlot();
    void buySlot(int price);

    CCGeneralsPanel* m_generals;
    TrainInfoPanel* m_training;
};
