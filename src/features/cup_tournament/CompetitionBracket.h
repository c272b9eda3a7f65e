// Shows the last 32 players, round by round. `listRound` is 4 for the round of 32, and 8 for the final.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CompetitionBracket : public CompetitionFrame {
public:
    using Player = Protocol::Packet_S2C_CompetitionFightPlayers::SimplePlayerData;
    using Pair = std::array<Player, 2>;

    // `chosenRound` is the round to show, or 0 for the current one. The caller stores it, because the bracket may be
    // rebuilt. `outdated` runs if the server sends a single pair instead of the bracket.
    CompetitionBracket(uint8_t lvlRangeType, bool isBeforeFirstMatch, int& chosenRound, Callback<> outdated);

private:
    void arrived();
    int InitAllBattle32Players();
    std::vector<Pair> getBattle32PlayersByRound(int listRound) const;
    void showRound(int listRound);
    void OnClick(int listRound) override { showRound(m_chosenRound = listRound); }
    void openPair(const Pair& pair, int listRound) const;

    const uint8_t m_lvlRangeType;
    const bool m_isBeforeFirstMatch;
    int& m_chosenRound;
    const Callback<> m_outdated;
    std::vector<Player> m_players;
    int m_finalRound = 0;
    std::vector<CCMenuItemSprite*> m_roundTabs;
    CCNode* m_view = nullptr;
};
