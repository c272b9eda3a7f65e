// Shows the rules of the league and the player's rewards.
#pragma once
#include "ui/CCDialogUiExt.h"

class NewCityBattleHelp : public CCDialogUiExt<NewCityBattleHelp> {
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int) override { Close(); }
};
