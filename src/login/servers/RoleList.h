// The list of roles in `CCMultiLoginDialog`, with numbers like the level of each role.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class MyRadioMenu;
namespace Protocol {
struct AccountInfo;
}

class RoleList : public CCDialogViewUiExt {
public:
    explicit RoleList(Callback<> chosen) : CCDialogViewUiExt(0, 0), m_chosen(std::move(chosen)) {}
    CCSize OnInit() override;
    void OnClick(int row) override;

    // While the player presses a row, it already counts as the chosen one.
    int chosenIndex() const;                      // -1 if no role is chosen
    const Protocol::AccountInfo* chosen() const;  // null if `G::multiInfo` has no role at `chosenIndex()`
    void showName(const std::string& name);       // changes the name in the chosen row

private:
    enum Child { Name = 198857, Mark = 198875 };
    CCMenuItem* addRole(const Protocol::AccountInfo& role, int row);

    Callback<> m_chosen;
    MyRadioMenu* m_menu = nullptr;
};
