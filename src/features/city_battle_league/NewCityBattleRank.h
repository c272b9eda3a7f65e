// The ranking of the league, with up to five players on a page.
#pragma once
#include "ui/CCDialogUiExt.h"

class NewCityBattleRank : public CCDialogUiExt<NewCityBattleRank> {
    void OnInit() override;
    void OnClick(int tag) override;
    void addOwnLine();
    void refreshRankLayer(int page);

    CCNode* m_rankLayer = nullptr;
    int m_curPage = 1;
};
