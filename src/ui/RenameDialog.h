// A dialog in which the player changes a name. It has a button that suggests a new one.
#pragma once
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

class RenameDialog : public Dialog {
protected:
    RenameDialog();  // call `menuRandomCallBack` afterwards, to begin with a suggestion

    virtual void menuRandomCallBack() = 0;  // requests a suggestion
    virtual void menuOKCallBack() = 0;

    TextFieldTTFDefaultTest* m_name;
};
