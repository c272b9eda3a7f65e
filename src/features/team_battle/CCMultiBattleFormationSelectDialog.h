// The list of a team's members. The leader drags them from here onto the formation.
#pragma once
#include "features/team_battle/TeamMembers.h"
#include "ui/CCDialogUiExt.h"

class CCMultiBattleFormationSelectDialog : public CCDialogUiExt<CCMultiBattleFormationSelectDialog> {
public:
    // `members` belongs to the formation's dialog. That dialog updates it, and closes this list before it closes
    // itself.
    explicit CCMultiBattleFormationSelectDialog(const TeamBattle::Members& members) : m_members(members) {}

    void showPage(int step = 0);

private:
    enum Tag { PreviousPage = 1, NextPage };
    static constexpr int RowsPerPage = 8;

    void OnInit() override;
    void OnClick(int tag) override { showPage(tag == NextPage ? 1 : -1); }
    bool OnSwallowsTouches(CCPoint onScreen) override;
    int OnDragBegin(CCPoint onScreen) override;
    void OnDraging(int drag, CCPoint onScreen) override;
    void OnDragEnd(int drag, CCPoint onScreen) override;

    const TeamBattle::Members& m_members;
    CCNode *m_panel = nullptr, *m_listNode = nullptr;
    int m_page = 1;
};
