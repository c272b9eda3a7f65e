// Asks who has forgotten his password. The service offers no way to a new one: what is confirmed here goes nowhere.
#pragma once
#include "ui/FormDialog.h"

class DForgetPw : public FormDialog {
public:
    DForgetPw();
};
