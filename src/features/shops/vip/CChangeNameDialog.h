// A new name for gold. With it the player enters the game anew.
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
