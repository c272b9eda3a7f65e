// Sets the level and the post that a member needs to sign up for the legion's wars.
#pragma once
#include "ui/Dialog.h"

class AmountInput;

class CropApplyLimitDialog : public Dialog {
public:
    CropApplyLimitDialog();

private:
    void choosePost(int post);
    void updateExplainLabel();

    AmountInput* m_level;
    CCLabel *m_postLabel, *m_explanation;
    int m_post = 7;
};
