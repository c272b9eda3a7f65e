// Lists the matches of the player's team in the lobby.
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
    std::vector<ScheduleSlot> m_slots;  // the displayed matches; the model may already have newer ones
    CCMenu* m_menu = nullptr;
};
