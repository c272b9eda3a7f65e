// Where the player writes what visitors of his city on the area map read.
#pragma once
#include "ui/CCDialogBase2.h"

class TextFieldTTFDefaultTest;

class CAreaLeaveMsgInputDialog : public CCDialogBase2 {
public:
    CAreaLeaveMsgInputDialog();

private:
    void menuOkCallBack();
    void menuCancelCallBack() { removeFromParent(); }

    TextFieldTTFDefaultTest* m_input;
};
