// The formation of a team. The leader drags the members to their places. Each member can also place himself.
#pragma once
#include <optional>

#include "features/team_battle/TeamMembers.h"
#include "ui/CCDialogUiExt.h"
#include "ui/ScreenMedia.h"

class CCMultiBattleFormationDialog : public CCDialogUiExt<CCMultiBattleFormationDialog> {
public:
    explicit CCMultiBattleFormationDialog(TeamBattle::Members members) : m_members(std::move(members)) {}

    void menuCloseCallback(CCObject* = nullptr) override;
    // In `OnDraging` and `OnDragEnd`, `drag` is the number of the dragged member, counted from 1, or 0 if nobody is
    // dragged. It is negative if he comes from the list of members.
    void touched(CCPoint onScreen);
    void OnDraging(int drag, CCPoint onScreen) override;
    void OnDragEnd(int drag, CCPoint) override;
    bool isCarrying() const { return m_carried != 0; }

private:
    enum Tag { Rules = 1, MemberList, StepOff, CloseButton, FirstCell = 1001 };
    enum Change { Moved = 1, Placed, TakenOff };

    void OnInit() override;
    void layOut();
    void showMembers(float = 0);
    void letGo();
    CCNode* createTeamNode(uint8_t opacity);
    static void showCard(CCNode* card, const TeamBattle::Member& member, CCPoint at);
    static CCPoint centreOf(int pos);
    int placeAt(CCPoint onScreen) const;
    int numberOn(int pos) const;  // number of the member at this place, or 0

    int OnDragBegin(CCPoint onScreen) override;
    void OnClick(int tag) override;
    void askToPlaceMe(Change change, int pos, const std::string& question);
    void place(Change change, TeamBattle::Member member, int pos);
    bool OnCmdIdObserverImmediately(int) override;
    void OnTrigger(int change, const Json::Value&) override;

    const SheetInUse m_sheet{"Image/WarBg/TDZX.plist"};
    TeamBattle::Members m_members;
    CCNode *m_boardNode = nullptr, *m_dragCard = nullptr, *m_dragGhost = nullptr;
    std::vector<CCNode*> m_cards;  // one for each member
    CCMenuItem *m_listButton = nullptr, *m_stepOffButton = nullptr;
    CCPoint m_touchedAt;
    int m_carried = 0;  // number of the member who follows the finger, negative if he comes from the list; 0 for none
    int m_dropPlace = TeamBattle::NoPlace;
    struct Order {
        Change change;
        TeamBattle::Member member;  // with the requested place
    };
    std::optional<Order> m_order;
};
