/*
 * Keeps the state of the knight tower: the lobby's list of teams, the members of the player's
 * team, and the fight against the boss. Lobby messages change `knightTeams` and mostly sort it
 * again. During the fight, `waiting` holds the players who haven't moved: a move takes a player
 * out, and an attack or a reconnect puts the player back.
 */
#include "state/towers_prison.h"

#include <utility>

#include "net/Handlers.h"
#include "net/send.h"
#include "state/npc_team.h"

using namespace Protocol;

static auto& waiting = G::knightCurPrisonVec;
static auto& knightTeams = G::knightTowerTeamVec;

// The sort is stable, so teams that compare as equal keep their order and don't jump about in the
// list.
static void sortKnightTeams() { std::ranges::stable_sort(knightTeams, G::KnightTeamComp); }

static void knight_tower_team_info(const Packet_S2C_KnightTowerTeamInfo& told) {
    G::listTeams(knightTeams, told.teams);
    G::knightTowerTeamCount = told.teams.count;
    sortKnightTeams();
}
static void knight_tower_player_info(const Packet_S2C_KnightTowerPlayerInfo& team) {
    G::myCreateKnightId = int64_t(team.teamId);
    G::knightTeamPlayerVec = team.members;
    sortKnightTeams();
}

// The lobby doesn't wait for the messages of this handler and the next three. So these handlers set `G::s2c_msg` for
// another message, for which the lobby waits.
static void knight_tower_player_leave(uint32_t, Rorize::Buffer&) {
    G::knightTeamPlayerVec.clear();
    G::s2c_msg[S_2_C_KNIGHT_TOWER_PLAYER_INFO] = true;
}
// Keeps the id of the dismissed team in `createKnightId`. If it's the player's own team, its
// members are forgotten too.
static void knight_tower_team_dismiss(const Packet_S2C_KnightTowerTeamDismiss& gone) {
    G::createKnightId = int64_t(gone.teamId);
    std::erase_if(knightTeams, [&](const NpcMutiBattleTeamInfo& team) { return team.teamId == gone.teamId; });
    sortKnightTeams();
    if (G::createKnightId == G::myCreateKnightId) G::knightTeamPlayerVec.clear();
    G::s2c_msg[S_2_C_KNIGHT_TOWER_PLAYER_INFO] = true;
}
static void knight_tower_player_count(const Packet_S2C_KnightTowerPlayerCount& changed) {
    for (NpcMutiBattleTeamInfo& team : knightTeams)
        if (team.teamId == changed.teamId) team.memberCount = changed.memberCount;
    G::s2c_msg[S_2_C_KNIGHT_TOWER_TEAM_INFO] = true;
}
static void knight_tower_team_start(uint32_t, Rorize::Buffer&) {
    G::s2c_msg[S_2_C_KNIGHT_TOWER_TEAM_RECONNECT] = true;
    send(Packet_C2S_KnightTowerTeamPlayerInfo{});
}

// The next attack is compared with this damage, so that after a reconnect only the new damage is
// shown.
static void knight_tower_team_reconnect(const Packet_S2C_KnightTowerReconnect& fight) {
    G::knightAttackInfo.bossDamage = fight.bossDamage;
}

static void knight_tower_player_leave_battle(const KnightPlayer& player) {
    std::erase_if(waiting, [&](const KnightMoveInfo& one) { return player.is(one); });
}
static void knight_tower_team_reconnect_notice(const KnightPlayer& player) {
    // Adds a player only once, because an attack and a reconnect notice may both name someone who
    // is already waiting.
    if (std::ranges::none_of(waiting, [&](const KnightMoveInfo& one) { return player.is(one); }))
        waiting.push_back({player.name, player.serverId});
}
static void knight_tower_player_move(const Packet_S2C_KnightTowerPlayerMove& move) {
    // The first message after connecting always replaces the list, even if it names one player.
    // Later, a single player means that this one has moved. `exchange` stands first so that the
    // flag is cleared whatever the number of players.
    if (std::exchange(G::isFirstInConnectKnightTower, false) || move.players.size() != 1)
        waiting = move.players;
    else
        knight_tower_player_leave_battle({move.players[0].name, move.players[0].serverId});
    G::knightMoveVec = move.players;
}
static void knight_tower_player_attack(const Packet_S2C_KnightTowerPlayerAttack& attack) {
    // Read the old damage before it's overwritten below. -1 means that none is known yet and
    // counts as 0: from 500 to 650 the boss loses 150, and from -1 to 150 it also loses 150.
    const int64_t before = G::knightAttackInfo.bossDamage;
    G::laskBossBlood = int32_t(attack.bossDamage - (before == -1 ? 0 : before));
    G::knightAttackInfo = attack;
    knight_tower_team_reconnect_notice({attack.name, attack.serverId});
}

static const Handlers NAMELESS{
    take<knight_tower_team_info>(S_2_C_KNIGHT_TOWER_TEAM_INFO),
    take<knight_tower_player_info>(S_2_C_KNIGHT_TOWER_PLAYER_INFO),
    unmarked(takeBytes<knight_tower_player_leave>(S_2_C_KNIGHT_TOWER_PLAYER_LEAVE)),
    unmarked(take<knight_tower_team_dismiss>(S_2_C_KNIGHT_TOWER_TEAM_DISMISS)),
    unmarked(take<knight_tower_player_count>(S_2_C_KNIGHT_TOWER_PLAYER_COUNT)),
    unmarked(takeBytes<knight_tower_team_start>(S_2_C_KNIGHT_TOWER_TEAM_START)),
    keep<&G::knightTowerReconnectInfo, knight_tower_team_reconnect>(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT),
    inTurn<&G::s_isInKnight>(take<knight_tower_player_move>(S_2_C_KNIGHT_TOWER_PLAYER_MOVE)),
    inTurn<&G::s_isInKnight>(take<knight_tower_player_attack>(S_2_C_KNIGHT_TOWER_PLAYER_ATTACK)),
    keep<&G::knightTowerRes>(S_2_C_KNIGHT_TOWER_RESULT),
    keep<&G::KnightTowerNumInfo>(S_2_C_KNIGHT_TOWER_TEAM_NUM),
    unmarked(take<knight_tower_player_leave_battle>(S_2_C_KNIGHT_TOWER_PLAYER_LEAVE_BATTLE)),
    unmarked(take<knight_tower_team_reconnect_notice>(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE)),
};

static const Until NAMELESS(AnotherRole, G::knightTowerTeamVec, G::knightTeamPlayerVec, G::myCreateKnightId,
                            G::knightCurPrisonVec, G::knightMoveVec);
// A new day resets only the number of attacks. The rest of the message stays.
static const Until NAMELESS(NewDay, G::KnightTowerNumInfo.attacks);
