// The mail box, which has a tab for all letters, and one each for those of the game, those of players and reports.
#pragma once
#include "ui/CCDialogBase1.h"

class CCMailInfoPanel;
class CCMailListPanel;

class MailDialog : public CCDialogBase1 {
protected:
    explicit MailDialog(int kind);

    CCMailInfoPanel* m_infoPanel;
    CCMailListPanel* m_listPanel;
};

class CCMailAllDialog : public MailDialog {
public:
    explicit CCMailAllDialog(const std::string& recipient = "");  // to whom the player wants to write
};
class CCMailSysDialog : public MailDialog {
public:
    CCMailSysDialog();
};
class CCMailPlayerDialog : public MailDialog {
public:
    CCMailPlayerDialog();
};
class CCMailBattleDialog : public MailDialog {
public:
    CCMailBattleDialog();
};
