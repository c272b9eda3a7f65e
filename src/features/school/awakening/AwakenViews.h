// Two windows with information about a child's awakening.
#pragma once
#include "ui/Dialog.h"

// Shows the chain of events that the child's studies have formed so far, and the chains that give a reward.
class CCAwakenNoticeDialog : public Dialog {
public:
    CCAwakenNoticeDialog() { buildWith({"UI/a/a514.png"}, {this, &CCAwakenNoticeDialog::build}); }

private:
    void build();
};

// Shows a child's progress, and the skills from which the player can select one at the end.
class CCAwakenProgressDialog : public Dialog {
public:
    explicit CCAwakenProgressDialog(uint32_t index = 0);
};
