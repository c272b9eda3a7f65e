// The choice between several roles of the account on one server, as a merge of servers leaves them. It stays until one
// of them enters the game.
#pragma once
#include <string>

#include "ui/Dialog.h"

class RoleList;

class CCMultiLoginDialog : public Dialog {
public:
    explicit CCMultiLoginDialog(const std::string& background);

    void enter(const Text<36>& role);
    // After the selected role got a new name.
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
