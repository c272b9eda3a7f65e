// Changes the password of the account that the device remembers.
#pragma once
#include "ui/FormDialog.h"

class DEditPw : public FormDialog {
public:
    DEditPw();

private:
    void change();
    void changed(int32_t code, const std::string&);
    void menuCloseCallback(CCObject* sender) override;

    MyText *m_old, *m_new, *m_repeated;
    std::string m_sent;
};
