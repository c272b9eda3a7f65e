// Shows the player's team and its members.
#pragma once
#include <map>

#include "features/team_battle/LobbyModel.h"
#include "features/team_battle/TeamMembers.h"
#include "ui/CCDialogUiExt.h"

class CCMultiBattleTeamInfoDialog : public CCDialogUiExt<CCMultiBattleTeamInfoDialog> {
public:
    CCMultiBattleTeamInfoDialog(const Protocol::CorpsInfo& team, LobbyModel::Stage stage)
        : m_team(team), m_stage(stage) {
        load();
    }

    const std::optional<TeamBattle::Member>& myMember() const { return m_myMember; }
    int GetMyOffice() const { return m_myMember ? m_myMember->office : TeamBattle::Member::Member; }
    bool IsMeLeader() const { return GetMyOffice() == TeamBattle::Member::Leader; }

private:
    enum Tag { CloseButton = 1, Formation, Appoint, Revoke, Edit, Kick, Leave, Dissolve };

    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void addFigures(CCNode* frame);
    void RefreshBtns();

    void load();
    void lost();
    void loaded();
    void tellOutcomes();
    bool OnCmdIdObserverImmediately(int id) override;
    bool OnCmdIdObserver(int id) override;
    void closeAll();
    void OnTick() override;

    void OnClick(int tag) override;
    void confirm(Tag action, const std::string& question);
    void act(Tag action, const TeamBattle::Member& member);

    Protocol::CorpsInfo m_team;
    const LobbyModel::Stage m_stage;
    std::optional<TeamBattle::Members> m_members;  // empty until the first list is complete
    std::optional<TeamBattle::Member> m_myMember;
    TeamBattle::Member m_selected;
    float m_scrolled = 0;  // distance from the top of the list
    std::map<int, CCMenuItem*> m_buttons;

    // The list of members arrives in parts. If something changes before the last part, the list is outdated, and
    // another one is loaded afterwards.
    enum class Loading { None, Running, Outdated } m_loading = Loading::None;
    struct Order {
        Tag action;
        TeamBattle::Member member;
        int secondsWaited = 0;
    };
    // Orders that are under way. `act` doesn't send them a second time.
    std::vector<Order> m_orders;
};
