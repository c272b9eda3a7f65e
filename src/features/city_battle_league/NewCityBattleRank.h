// The ranking of the league, five players a page, with the player's own line below. The league's main dialog loads the
// data.
#pragma once
#include "ui/CCDialogUiExt.h"

class NewCityBattleRank : public CCDialogUiExt<NewCityBattleRank> {
    void OnInit() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    void addOwnLine();
    void refreshRankLayer(int page);

    CCNode* m_rankLayer = nullptr;
    int m_curPage = 1;
};
