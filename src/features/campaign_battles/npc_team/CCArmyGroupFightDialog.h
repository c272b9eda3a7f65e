// The lobby where players form teams against the army in `G::army`.
#pragma once
#include <map>
#include <memory>

#include "ui/Dialog.h"
#include "ui/NextChoice.h"

class ArmyGroupList;
class ArmyGroupMember;
class CCLabelBMFont;
struct GroupBattleData;

class CCArmyGroupFightDialog : public Dialog {
public:
    explicit CCArmyGroupFightDialog(int campaignId);  // 0 for the player's current campaign

private:
    enum Tag { Dismiss = 1, Kick, Start, Create, Leave, Chat, Invite, PreviousPage, NextPage, Close };
    void onEnter() override;
    void onExit() override;
    void OnClick(int tag) override;
    uint32_t campaign() const;

    void askForLimit();
    void teamsArrived();
    void showPage();
    void showOwnTeam();

    void payFor(bool needsOrder, Callback<> then);
    void create();
    void join(int32_t teamId);
    void joinIfAllowed(int32_t teamId);
    void kick();
    void invite();
    void inviteAgain(float) {}

    void start();
    void refused();
    void fought();
    void showOutcome(const std::shared_ptr<GroupBattleData>& record);
    void watch(bool download);

    const int m_campaignId;
    const uint32_t m_armyId;
    ArmyGroupList* m_teamList;
    ArmyGroupMember* m_memberPanel;
    std::map<int, CCMenuItem*> m_buttons;
    CCLabelBMFont* m_pageLabel;
    int m_page = 1;
    int32_t m_invitedTeam = 0;  // the team that the player joins when the list of teams has arrived
    bool m_createdHere = false, m_isInTeam = false;
    NextChoice<std::string> m_next;  // by the member's name
};
