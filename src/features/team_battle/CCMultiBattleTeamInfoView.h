// The scrolling list of a team's members, one of whom is selected.
#pragma once
#include "features/team_battle/TeamMembers.h"
#include "ui/CCDialogViewUiExt.h"

class CCMultiBattleTeamInfoView : public CCDialogViewUiExt {
public:
    using Selected = std::function<void(const TeamBattle::Member&)>;
    // It begins with `wanted`, or where he has gone with the first.
    CCMultiBattleTeamInfoView(TeamBattle::Members members, const TeamBattle::Member& wanted, Selected selected)
        : m_members(std::move(members)), m_wanted(wanted), m_selected(std::move(selected)) {}

private:
    CCSize OnInit() override;
    void OnClick(int tag) override;

    const TeamBattle::Members m_members;
    const TeamBattle::Member m_wanted;
    const Selected m_selected;
    std::vector<CCSprite*> m_rowSprites;
};
