// Asks the player to type "delete" before a role is deleted.
#pragma once
#include "ui/CCOKDialog.h"
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

class CCDeleteRoleConfirm : public Dialog {
public:
    explicit CCDeleteRoleConfirm(const CCOKDialog::Cancelled& agreed);

private:
    void menuMenuItemCallback();

    const CCOKDialog::Cancelled m_agreed;
    TextFieldTTFDefaultTest* m_word;
};

class OnDeleteRoleOK {
public:
    virtual ~OnDeleteRoleOK() = default;
    virtual void onDeleteRoleOK() {}
};
