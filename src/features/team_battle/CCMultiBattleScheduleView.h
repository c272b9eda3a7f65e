// The lobby's list of the own team's matches.
#pragma once
#include "features/team_battle/LobbyModel.h"
#include "ui/CCDialogViewUiExt.h"

class CCMultiBattleDialog;

class CCMultiBattleScheduleView : public CCDialogViewUiExt {
public:
    explicit CCMultiBattleScheduleView(CCMultiBattleDialog& lobby) : m_lobby(lobby) {}

private:
    CCSize OnInit() override;
    void OnClick(int tag) override;
    void addNumber(CCSprite* row, int number);
    void addMatch(CCSprite* row, const ScheduleSlot& slot, int tag);

    CCMultiBattleDialog& m_lobby;
    std::vector<ScheduleSlot> m_slots;  // as they are shown: the model may move on before the list does
    CCMenu* m_menu = nullptr;
};
