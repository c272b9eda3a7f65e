// The form with which the player reports a fault, a complaint or a wish.
#pragma once
#include "ui/FormDialog.h"

class MyRadioMenu;

class BugSubmit : public FormDialog {
public:
    BugSubmit(const std::string& roleName, const std::string& serverId);

private:
    void send();
    void sent(bool isTaken);
    void menuCloseCallback(CCObject* sender) override;

    const std::string m_roleName, m_serverId;
    MyRadioMenu* m_kinds;
    MyText *m_title, *m_text;
};
