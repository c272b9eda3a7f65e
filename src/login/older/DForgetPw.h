// The form for a forgotten password. It can't reset the password: its button only writes a diagnostic line.
#pragma once
#include "ui/FormDialog.h"

class DForgetPw : public FormDialog {
public:
    DForgetPw();
};
