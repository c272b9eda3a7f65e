// The lobby of the prison. It shows the teams that wait to fight a boss, and the player's own team.
#pragma once
#include "features/towers/CCMilleniumPrisonLayer.h"
#include "features/towers/Towers.h"
#include "net/messages/campaign.h"
#include "ui/NextChoice.h"

class CCLabelBMFont;

class CCMilleniumPrisonArmyFightLayer : public Dialog {
public:
    CCMilleniumPrisonArmyFightLayer();
    void takeOver(CCMilleniumPrisonLayer* prison);  // `prison` closes when the download of the pictures has ended

private:
    static constexpr int PerPage = 3;
    struct TeamRow {
        CCNode* plate;
        CCMenuItem* join;
        CCLabel *name, *limit;
        CCLabelBMFont *count, *level;
    };

    void build();
    void addTeamRows(CCNode* panel);
    void addCreation(CCNode* area);
    void addOwnTeam();
    void listen();
    void backToPrison();

    void updataTeamList();
    void updataTeamPlayersList();
    void showLimits();
    void select(size_t member);

    void OnClick(int tag) override;
    void create();
    void join(size_t index);
    void kick();
    void invite();
    void waitCall(float) { m_inviteLocked = false; }

    const SheetInUse m_sheet{CCMilleniumPrisonLayer::Sheet};
    const bool m_admitsAll;  // true if a team against this boss may admit everybody
    int m_limit, m_page = 1;
    bool m_serverLimit = false, m_inviteLocked = false;
    size_t m_selected = 0;  // place in the team; 0 for nobody, because place 0 is the leader's
    Protocol::NpcMutiBattlePlayerInfo m_marked;
    NextChoice<std::string> m_next;  // by the member's name

    CCMenu* m_menu = nullptr;
    TeamRow m_rows[PerPage]{};
    CCMenuItem* m_members[Towers::TeamSize]{};
    CCLabel* m_memberLabels[Towers::TeamSize]{};
    CCLabel *m_pageLabel = nullptr, *m_limitLabel = nullptr, *m_switchLabel = nullptr, *m_title = nullptr;
    CCLabelBMFont* m_memberCount = nullptr;
    CCNode* m_leave = nullptr;
    // The widgets in each of these groups are shown and hidden together.
    std::vector<CCNode*> m_noTeams, m_pages, m_creation, m_leading;
};
