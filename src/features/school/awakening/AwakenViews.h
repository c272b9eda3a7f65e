// What the awakening only shows.
#pragma once
#include "ui/Dialog.h"

// The events so far, and the chains of events that bring a reward.
class CCAwakenNoticeDialog : public Dialog {
public:
    CCAwakenNoticeDialog();
};

// How far a child has come, and the skills that it has met.
class CCAwakenProgressDialog : public Dialog {
public:
    explicit CCAwakenProgressDialog(uint32_t index = 0);
};
