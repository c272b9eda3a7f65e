// Links a phone number to the account, with a code from a text message.
#pragma once
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

class CCMobileBindDialog : public Dialog {
public:
    CCMobileBindDialog();
    void OnClick(int tag) override;

private:
    enum { GetCode = 1, Bind };
    void askForCode();
    void bind();
    void awaitStatus(Callback<bool> then);
    void timeCountDown(float = 0);

    TextFieldTTFDefaultTest *m_phone, *m_code;
    CCLabel* m_countDown;
    int m_secondsShown = 0;
};
