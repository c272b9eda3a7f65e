/*
 * Turns a record of either kind into sides, teams and duels, and plans the lane in which each duel
 * is shown. Each constructor fills the sides first, because canPlay looks up both teams of a duel
 * there before the duel is accepted. battleArrage then works on the accepted duels, and the
 * indexes it returns point into that list.
 */
#include "features/campaign_battles/group_viewer/GroupReplay.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "ui/GroupReward.h"

int GroupReplay::Side::waiting() const {
    return int(std::ranges::count_if(teams, [](const auto& team) { return !team.second.isInPlay; }));
}
// The record's result speaks of the record's own attacker, so sideOf translates it. For example,
// AttackerWon in a swapped duel gives Defenders. A draw gives -1.
int GroupReplay::Duel::winner() const {
    return record->result == AttackerWon || record->result == DefenderWon ? sideOf(record->result == AttackerWon) : -1;
}

// kind and result are read through older, because the parameter is empty after the move. This
// needs older to stay declared before them.
GroupReplay::GroupReplay(std::shared_ptr<GroupBattleData> record)
    : older(std::move(record)), kind(older->kind), result(older->result) {
    const auto sideOf = [](const std::string& name, const auto& teams) {
        Side side{name, 0, {}};
        // The key is the size of the map before the insertion, so the teams get 0, 1, 2 and so on.
        for (const TeamInfo& team : teams) side.teams.emplace(int(side.teams.size()), Team{team.name, team.fightCount});
        return side;
    };
    sides = {sideOf(older->attackerName, older->attackerTeams), sideOf(older->defenderName, older->defenderTeams)};
    for (const BattleReport& fight : older->fights) {
        Duel duel{{fight.attackerTeam, fight.defenderTeam}, false, fight.record};
        if (!canPlay(duel)) continue;
        // The older record has no flag for swapped armies, so the names decide. This must follow
        // canPlay, because team() throws for a key that its side lacks.
        duel.isSwapped = playerOfTeam(team(duel, Attackers).name) != duel.record->attacker.name;
        duels.push_back(duel);
    }
}
GroupReplay::GroupReplay(std::shared_ptr<GroupBattleDataNew> record)
    : newer(std::move(record)), kind(newer->kind), result(newer->result) {
    const auto sideOf = [](const std::string& name, int country, const GroupBattleDataNew::Teams& teams) {
        Side side{name, country, {}};
        for (const auto& [slot, team] : teams)
            side.teams.emplace(slot, Team{team.name, team.fightCount, {team.firstInspiration, team.secondInspiration}});
        return side;
    };
    sides = {sideOf(newer->attackerName, newer->attackerCountry, newer->attackerTeams),
             sideOf(newer->defenderName, newer->defenderCountry, newer->defenderTeams)};
    for (const BattleReportNew& fight : newer->fights)
        if (const Duel duel{{fight.attackerTeam, fight.defenderTeam}, fight.isSwapped != 0, fight.record};
            canPlay(duel))
            duels.push_back(duel);
}
bool GroupReplay::canPlay(const Duel& duel) const {
    return duel.record && sides[Attackers].teams.contains(duel.teams[Attackers]) &&
           sides[Defenders].teams.contains(duel.teams[Defenders]);
}

void GroupReplay::rewind() {
    for (Side& side : sides)
        for (auto& [key, team] : side.teams) team.fightsLeft = team.fightCount, team.isInPlay = false;
}

std::array<std::vector<int>, GroupReplay::Lanes> GroupReplay::battleArrage() const {
    constexpr int olderLanes = 3;
    std::array<std::vector<int>, Lanes> lanes;
    std::vector<bool> isArranged(duels.size());
    int chains = 0;
    for (size_t first = 0; first < duels.size(); ++first) {
        if (isArranged[first]) continue;
        std::array<int, 2> last = duels[first].teams;
        // A newer record ties the lane to the slot of the chain's first attacker, so slot 7 gives
        // lane 2. Chains of an older record take lanes 0, 1 and 2 in turn.
        const int lane = isNewer() ? laneOfSlot(last[Attackers]) : chains++ % olderLanes;
        debugLog("BattlePos %d", lane);
        for (size_t i = first; i < duels.size(); ++i) {
            const std::array<int, 2>& teams = duels[i].teams;
            // A duel continues the chain if it shares a team with the chain's latest duel. With
            // the duels 0-0, 1-1 and 0-2, the first chain takes the first and the third, and the
            // second duel starts a chain of its own.
            if (isArranged[i] || (teams[Attackers] != last[Attackers] && teams[Defenders] != last[Defenders])) continue;
            lanes[lane].push_back(int(i));
            isArranged[i] = true;
            last = teams;
        }
    }
    return lanes;
}
