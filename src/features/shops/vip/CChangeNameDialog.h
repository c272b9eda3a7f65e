// The player pays gold to change his name. This requires a new login.
#pragma once
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

class CChangeNameDialog : public Dialog {
public:
    CChangeNameDialog();

private:
    void menuRandomCallBack();
    void menuOKCallBack();
    void rename(const std::string& name);
    void renamed();

    TextFieldTTFDefaultTest* m_input;
};
