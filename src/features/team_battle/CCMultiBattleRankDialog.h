// Lists the best teams. A touch on a team shows its details until the finger lifts.
#pragma once
#include "net/messages/team_battle.h"
#include "ui/CCDialogUiExt.h"

class CCMultiBattleRankDialog : public CCDialogUiExt<CCMultiBattleRankDialog> {
public:
    explicit CCMultiBattleRankDialog(std::vector<Protocol::CorpsInfo> teams) : m_teams(std::move(teams)) {}

private:
    void OnInit() override;
    void OnClick(int) override { Close(); }
    bool OnCmdIdObserver(int id) override;
    int OnDragBegin(CCPoint onScreen) override;
    void OnDragEnd(int, CCPoint) override { m_tipLayer->setVisible(false); }
    void addTeam(const Protocol::CorpsInfo& team, float y);
    void showTip(CCPoint at, const Protocol::CorpsInfo& team);

    std::vector<Protocol::CorpsInfo> m_teams;
    CCNode *m_panel = nullptr, *m_tipLayer = nullptr;
    std::array<CCLabel*, 7> m_tipValueLabels{};
};
