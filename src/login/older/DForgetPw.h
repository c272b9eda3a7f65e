// The form for a forgotten password. It can't reset the password.
#pragma once
#include "ui/FormDialog.h"

class DForgetPw : public FormDialog {
public:
    DForgetPw();
};
