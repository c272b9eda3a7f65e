// The two cards of a pair: for one of the two to inspire and to bid for the attack, for others to cheer and to replay.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CompetitionPairPanel : public CompetitionFrame {
public:
    // The last bid for the attack side. It outlasts the panel.
    struct Rob {
        int side = 0;
        int64_t endTime = 0;
    };
    struct Setting {
        uint8_t lvlRangeType;
        bool isBeforeFirstMatch;
        int listRound = 0;      // of a pair that was picked in the bracket: 4 is the round of 32, 8 the final
        int finishedRound = 0;  // the tournament's round, where that pair is decided
        bool isFinished = false;
    };
    CompetitionPairPanel(const Setting& setting, Rob& rob);

    static bool isOwnPair();
    // Asks for the pair that the server chooses.
    void load();
    void createBattleInfo();
    // For the dialog to call, whichever of the two has made the bid.
    void attackSideTaken();
    void setCovered(bool isCovered);

private:
    using Player = Protocol::Packet_S2C_CompetitionFightPair::PlayerDetail;

    CCSprite* addCard(int side, float rowsY, CCPoint iconAt, float nameY);
    void addOwnPairCard(int side);
    void addSpectatorCard(int side);
    void replay(const std::function<uint64_t()>& reportId);
    void tickTime(float);

    void awaitPair();
    void rob(int side);
    void inspire(int side);
    void cheer(int side);
    void sendCheer(int side, const Protocol::Packet_C2S_CompetitionCheer& message);

    const Setting m_setting;
    Rob& m_rob;
    bool m_isCovered = false;
    CCMenuItem* m_changePairBtn = nullptr;
    std::array<CCLabel*, 2> m_robTimeLabels{};
};
