// Shows the teams that have won the most duels of a group battle, up to five.
#pragma once
#include "features/campaign_battles/group_viewer/GroupReplay.h"
#include "ui/Widgets.h"

struct CCWinnerInfo {
    int key, side;
    std::string name;
    int run, country;

    static CCWinnerInfo of(const GroupReplay& battle, const GroupReplay::Duel& won, int run);
    bool isSameTeam(const CCWinnerInfo& other) const { return key == other.key && side == other.side; }
};

std::string shortCountryName(int country);  // empty if it isn't one of the three countries
// Adds the button that opens or closes the board with the best teams.
CCMenuItem* addBoardFlap(CCMenu* menu, const char* icon, CCPoint at, Callback<CCObject*> pressed);

class BattleWinNumLayer : public CCLayer, Widgets {
public:
    explicit BattleWinNumLayer(Callback<CCObject*> close);

    void resetItemInfo(const CCWinnerInfo& winner);
    void showWinNumResult(const GroupReplay& battle);  // shows who has won the most duels in the whole battle
    void clearItemInfo();

private:
    void showRows();

    struct Row {
        CCNode* node;
        CCLabel *name, *run, *country;
    };
    std::array<Row, 5> m_rows;
    std::vector<CCWinnerInfo> m_winners;
};
