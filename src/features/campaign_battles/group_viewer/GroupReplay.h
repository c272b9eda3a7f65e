// A battle of two groups as the viewer plays it, from a record of either generation.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "net/BattleRecords.h"

struct GroupReplay {
    enum { Attackers, Defenders };  // on the left and on the right
    enum Result { AttackerWon = 3, DefenderWon, Draw };
    static constexpr int LongestRun = 5, Lanes = 5;

    struct Team {
        std::string name;
        int fightCount = 0;  // it leaves the field after so many victories
        std::array<int, 2> inspiration{};
        int fightsLeft = fightCount;
        bool isInPlay = false;

        int wins() const { return LongestRun - fightsLeft; }
    };
    struct Side {
        std::string name;
        int country = 0;
        std::map<int, Team> teams;  // by their place in the list, or by their slot

        int waiting() const;
    };
    struct Duel {
        std::array<int, 2> teams{};
        bool isSwapped = false;  // the attacker of the record is one of the defenders
        std::shared_ptr<PersonalBattleData> record;

        const BattleSide& army(int side) const {
            return (side == Defenders) == isSwapped ? record->attacker : record->defender;
        }
        int sideOf(bool recordsAttacker) const { return recordsAttacker == isSwapped ? Defenders : Attackers; }
        int winner() const;  // a side, or -1
    };

    // Duels whose record could not be had, or whose teams are unknown, are left out.
    explicit GroupReplay(std::shared_ptr<GroupBattleData> record);
    explicit GroupReplay(std::shared_ptr<GroupBattleDataNew> record);

    bool isNewer() const { return bool(newer); }
    bool hasFigures() const { return kind == 4; }  // one for each general, in place of his soldiers
    Team& team(const Duel& duel, int side) { return sides[side].teams.at(duel.teams[side]); }
    void rewind();
    // The duels of each lane, by their numbers. A team that holds the field keeps its lane.
    std::array<std::vector<int>, Lanes> battleArrage() const;
    static int laneOfSlot(int slot) { return uint8_t(slot) % Lanes; }

    std::shared_ptr<GroupBattleData> older;
    std::shared_ptr<GroupBattleDataNew> newer;
    int kind = 0, result = 0;
    std::array<Side, 2> sides;
    std::vector<Duel> duels;

private:
    bool canPlay(const Duel& duel) const;
};
