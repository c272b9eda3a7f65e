// The player chooses one of his roles here, if he has several on the server.
#pragma once
#include <string>

#include "ui/Dialog.h"

class RoleList;

class CCMultiLoginDialog : public Dialog {
public:
    explicit CCMultiLoginDialog(const std::string& background);

    void enter(const Text<36>& role);
    // Call it when the selected role has been renamed.
    void changeNameShow(uint64_t role, const std::string& name);

private:
    void init(const std::string& background);
    void showButtons();
    void chooseRole();
    void changeRoleName();
    void enterGame();
    void loadCharInfo();

    RoleList* m_roles = nullptr;
    CCMenuItem *m_default = nullptr, *m_rename = nullptr;
};
