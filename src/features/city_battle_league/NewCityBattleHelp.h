// The rules of the league, with what the player's points and rank would bring.
#pragma once
#include "ui/CCDialogUiExt.h"

class NewCityBattleHelp : public CCDialogUiExt<NewCityBattleHelp> {
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int) override { Close(); }
    bool OnCmdIdObserver(int id) override;
};
