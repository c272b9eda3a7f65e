// The tabs of the mail box: all letters, letters from the game, letters from players, and battle reports.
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
    explicit CCMailAllDialog(const PlayerName& recipient = {});  // with a recipient, starts a letter to him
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
