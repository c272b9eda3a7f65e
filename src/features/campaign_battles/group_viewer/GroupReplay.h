// A battle of two groups in the form that the viewer needs. The constructors convert the old and the new kind of
// record.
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
        int fightCount = 0;  // the team leaves the field after this many victories
        std::array<int, 2> inspiration{};
        int fightsLeft = fightCount;
        bool isInPlay = false;

        int wins() const { return LongestRun - fightsLeft; }
    };
    struct Side {
        std::string name;
        int country = 0;
        std::map<int, Team> teams;  // by their index in an older record, by their slot in a newer one

        int waiting() const;
    };
    struct Duel {
        std::array<int, 2> teams{};
        bool isSwapped = false;  // true if the record's attacker belongs to the defending side
        std::shared_ptr<PersonalBattleData> record;

        const BattleSide& army(int side) const {
            return (side == Defenders) == isSwapped ? record->attacker : record->defender;
        }
        int sideOf(bool recordsAttacker) const { return recordsAttacker == isSwapped ? Defenders : Attackers; }
        int winner() const;  // the winning side, -1 if nobody has won
    };

    // Both constructors leave out duels without a record, and duels of unknown teams.
    explicit GroupReplay(std::shared_ptr<GroupBattleData> record);
    explicit GroupReplay(std::shared_ptr<GroupBattleDataNew> record);

    bool isNewer() const { return bool(newer); }
    bool hasFigures() const { return kind == 4; }  // true if one figure replaces all soldiers of a general
    Team& team(const Duel& duel, int side) { return sides[side].teams.at(duel.teams[side]); }
    void rewind();
    // Returns the indexes of each lane's duels. A team that stays on the field also stays in its lane.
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
