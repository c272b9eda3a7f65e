// A box in which the player types a short message.
#pragma once
#include "ui/CCDialogBase2.h"

class TextFieldTTFDefaultTest;

class CCMsgInputBox : public CCDialogBase2 {
public:
    CCMsgInputBox(const std::string& title, const std::string& text, Callback<std::string> typed);

private:
    void menuOkCallBack();

    const Callback<std::string> m_typed;
    TextFieldTTFDefaultTest* m_field;
};
