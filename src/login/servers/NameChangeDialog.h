// Asks for a new name for a role. After a merge of servers, some roles need one.
#pragma once
#include "ui/Dialog.h"

class CCMultiLoginDialog;
class TextFieldTTFDefaultTest;

class NameChangeDialog : public Dialog {
public:
    NameChangeDialog(uint64_t role, CCMultiLoginDialog* owner, const std::string& name);

private:
    void makeSure();
    void renamed(const std::string& name, bool isAgain);
    void menuRandomCallBack();

    const uint64_t m_role;
    CCMultiLoginDialog* m_owner;
    TextFieldTTFDefaultTest* m_name;
    std::string m_unanswered;
};
