// The lobby's list of the own team's matches.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class CCMultiBattleDialog;

class CCMultiBattleScheduleView : public CCDialogViewUiExt {
public:
    explicit CCMultiBattleScheduleView(CCMultiBattleDialog& lobby) : m_lobby(lobby) {}

private:
    CCSize OnInit() override;

    CCMultiBattleDialog& m_lobby;
};
