// The form for a forgotten password. Its button does nothing, because the account service can't reset passwords.
#pragma once
#include "ui/FormDialog.h"

class DForgetPw : public FormDialog {
public:
    DForgetPw();
};
