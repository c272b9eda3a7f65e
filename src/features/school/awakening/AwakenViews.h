// Windows that only show something about the awakening.
#pragma once
#include "ui/Dialog.h"

// Shows the events so far, and the chains of events that give a reward.
class CCAwakenNoticeDialog : public Dialog {
public:
    CCAwakenNoticeDialog();
};

// Shows a child's progress, and the skills that it has found.
class CCAwakenProgressDialog : public Dialog {
public:
    explicit CCAwakenProgressDialog(uint32_t index = 0);
};
