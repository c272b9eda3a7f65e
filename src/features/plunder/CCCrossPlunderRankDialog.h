// The two rankings of the battlefield, by points and by wins.
#pragma once
#include "net/messages/plunder.h"
#include "ui/CCDialogUiExt.h"

class CCCrossPlunderRankDialog : public CCDialogUiExt<CCCrossPlunderRankDialog> {
    void OnInit() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserverImmediately(int id) override;

    void setTabBtnHighlighted(bool isSecond);
    void load(bool isSecond);

    std::array<CCMenuItem*, 2> m_tabs{};
    std::vector<Protocol::PlunderWarBattleRankInfo> m_ranking;
    bool m_isSecond = false, m_isSecondAsked = false;
    int m_page = 0, m_pages = 0;  // both are 0 until the first ranking is shown
};
