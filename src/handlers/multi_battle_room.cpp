/*
 * Keeps the attacking and the defending team of a battle room up to date. Whole lists and single
 * changes both find players by name, so a repeated message doesn't show anyone twice. Both teams
 * are emptied at each login.
 */
#include "state/multi_battle_room.h"

#include <algorithm>

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/isPlayer.h"

using namespace Protocol;

namespace {

// Side 1 attacks and side 2 defends. Any other side gives null, which callers must check.
std::list<MutiBattlerAttackerData>* teamOf(uint8_t side) {
    return side == 1 ? &G::attackTeams : side == 2 ? &G::defenseTeams : nullptr;
}

void mutil_battler_player_change(const Packet_S2C_MutiBattlerPlayerChange& change) {
    // This comes before the check of the side, so the player's own counters are updated even if
    // the side is unknown.
    if (isPlayer(change.player.name)) G::mutiBattleInfo.ownCounters = change.player.counters;
    auto* const team = teamOf(change.side);
    if (!team) return;
    const auto isHe = [&](const MutiBattlerAttackerData& other) { return other.name == change.player.name; };
    switch (change.action) {
        case Packet_S2C_MutiBattlerPlayerChange::Joins:
            // Remove the player before adding him, in case he is already listed. He then moves to
            // the end with his new data.
            team->remove_if(isHe);
            team->push_back(change.player);
            break;
        case Packet_S2C_MutiBattlerPlayerChange::Leaves: team->remove_if(isHe); break;
        case Packet_S2C_MutiBattlerPlayerChange::Changes:
            // Only the counters are copied. A change for a player who isn't in the team is
            // ignored.
            if (const auto found = std::find_if(team->begin(), team->end(), isHe); found != team->end())
                found->counters = change.player.counters;
    }
}
// Replace known players. If the game has requested the list twice, it arrives twice.
void mutil_battler_pvp_attacker_data(const Packet_S2C_MutiBattlerPVPAttackerData& message) {
    auto* const team = teamOf(message.side);
    if (!team) return;
    // Players whom the message doesn't name stay in the team, so a list may also arrive in several
    // pieces.
    team->remove_if([&](const MutiBattlerAttackerData& known) {
        return std::ranges::count(message.players, known.name, &MutiBattlerAttackerData::name) > 0;
    });
    team->insert(team->end(), message.players.begin(), message.players.end());
}

void mutil_battle_inspire_rep(const Packet_S2C_MutiBattleInspire& reply) {
    G::mutiBattleInfo.inspiration = reply.coolDown;
    // Levels count from 1: level 3 lights `lamps[2]`. The check keeps level 0 from wrapping around
    // to a huge index.
    if (reply.level >= 1 && reply.level <= G::mutiBattleInfo.lamps.size()) G::mutiBattleInfo.lamps[reply.level - 1] = 1;
    G::inspireRes = reply.result;
}

const Handlers NAMELESS{
    take<mutil_battle_inspire_rep>(S_2_C_MUTIL_BATTLE_INSPIRE_REP),
    unmarked(take<mutil_battler_player_change>(S_2_C_MUTIL_BATTLER_PLAYER_CHANGE)),
    unmarked(take<mutil_battler_pvp_attacker_data>(S_2_C_MUTIL_BATTLER_PVP_ATTACKER_DATA)),
};
const Until NAMELESS(EachLogin, G::attackTeams, G::defenseTeams);

}  // namespace
