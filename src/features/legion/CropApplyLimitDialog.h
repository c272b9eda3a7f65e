// Who may sign up for the legion's wars: from which level, and from which post.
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
