// Shows two opponents in the tournament. If the player is one of them, he can inspire his army, and bid for the right
// to attack. Otherwise he can cheer for one of them.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CompetitionPairPanel : public CompetitionFrame {
public:
    // The player's last bid for the right to attack. He can't bid again before `endTime`. `side` is 0 if his card is on
    // the left, and 1 if it is on the right. The caller stores the bid, because the panel may be rebuilt meanwhile.
    struct Rob {
        int side = 0;
        int64_t endTime = 0;
    };
    struct Setting {
        uint8_t lvlRangeType;
        bool isBeforeFirstMatch;
        int listRound = 0;      // round of a pair that was chosen in the bracket: 4 is the round of 32, 8 the final
        int finishedRound = 0;  // the server's number for the pair's round; only used if the pair is decided
        bool isFinished = false;
    };
    CompetitionPairPanel(const Setting& setting, Rob& rob);

    static bool isOwnPair();
    // Loads a pair that the server chooses.
    void load();
    void createBattleInfo();
    // Call this when S_2_C_COMPETITION_ROB_ATTACK_SIDE_NOTICE has arrived.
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
