// Replays one duel of a group battle.
#pragma once
#include "features/campaign_battles/group_viewer/GroupReplay.h"
#include "ui/Widgets.h"

class CCGroupBattleSence;

// For the base "TZTX001", returns an animation of the frames "TZTX001_01.png" and so on. Leaves out frames that no
// loaded sheet has.
CCAnimation* getSpriteFrames(const std::string& base, int count, int first = 1);

class CCGroupBattleFight : public CCLayer, Widgets {
public:
    CCGroupBattleFight(const GroupReplay::Duel& duel, CCGroupBattleSence* scene);

    // Starts the duel. A team that doesn't walk in is still there from the previous duel.
    void setPos(std::array<bool, 2> walksIn, int lane);
    void stopAllAction();

    // Returns how many soldiers, up to nine, represent the remaining troops of a general.
    static int shownSoldiers(int64_t soldiers, int64_t full);

private:
    // The soldiers of one general.
    struct Unit {
        CCNode* node;
        std::string base;  // first part of the names of the soldiers' frames
        int64_t soldiers, full;
    };
    struct Team {
        CCNode *node = nullptr, *banner = nullptr;
        CCLabel* name = nullptr;
        std::array<CCLabel*, 2> inspiration{};
        std::map<int, Unit> units;  // by their position in the formation
    };
    enum Movement { WalkIn, WalkOff, Attack, Hit, Victory };

    void addTeam(int side);
    void addUnit(int side, const GeneralInfo& general);
    void updateEncourageNum(int side);
    static void updateSoldierNums(const Unit& unit);
    static void stand(const Unit& unit, int side);
    static void animate(const Unit& unit, int side, Movement movement);
    void announce(int side, const char* key, Movement movement);
    void rest(int side);
    void moveTeam(int side, std::vector<CCAction*> steps, void (CCGroupBattleFight::*then)());

    void allStand();
    void actionPerform(float);
    void playRounds();
    void showHits(int side, const BattleSingleRound& round);
    void endDuel();
    void walkOff(int side, const char* key);
    void walkedOff();
    void heldField();

    const GroupReplay::Duel m_duel;
    CCGroupBattleSence* const m_scene;
    std::array<Team, 2> m_teams;
    int m_lane = -1, m_pending = 0;  // `m_pending` counts the teams that are still moving
    size_t m_nextRound = 0;
};
