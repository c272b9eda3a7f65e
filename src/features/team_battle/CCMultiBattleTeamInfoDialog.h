// The player's team and its members, and what his office lets him do with them.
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
    std::optional<TeamBattle::Members> m_members;  // none until the first list is complete
    std::optional<TeamBattle::Member> m_myMember;
    TeamBattle::Member m_selected;
    float m_scrolled = 0;  // how far the list is from its top
    std::map<int, CCMenuItem*> m_buttons;

    // The list comes in parts. What changes meanwhile makes it outdated: the next one is asked for when it is complete.
    enum class Loading { None, Running, Outdated } m_loading = Loading::None;
    struct Order {
        Tag action;
        TeamBattle::Member member;
        int secondsWaited = 0;
    };
    std::vector<Order> m_orders;  // sent, and not sent again until a later list shows them, a refusal or half a minute
};
