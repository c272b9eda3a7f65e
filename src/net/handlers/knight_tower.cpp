/*
 * Keeps the knight tower's team numbers and the list of players who are waiting. A reconnect
 * notice adds a player and a leave message removes him, both comparing through KnightPlayer::is.
 */
#include "net/messages/knight_tower.h"

#include "net/Handlers.h"

using namespace Protocol;

std::vector<KnightMoveInfo> GlobelValue::knightCurPrisonVec;
Packet_S2C_KnightTowerTeamNum GlobelValue::KnightTowerNumInfo;
Packet_S2C_KnightTowerPlayerAttack GlobelValue::knightAttackInfo;
static auto& waiting = GlobelValue::knightCurPrisonVec;

static void knight_tower_player_leave_battle(const KnightPlayer& player) {
    std::erase_if(waiting, [&](const KnightMoveInfo& one) { return player.is(one); });
}
static void knight_tower_team_reconnect_notice(const KnightPlayer& player) {
    // A repeated notice must not list the same player twice.
    if (std::ranges::none_of(waiting, [&](const KnightMoveInfo& one) { return player.is(one); }))
        waiting.push_back({player.name, player.serverId});
}

static const Handlers knightTower{
    keep<&GlobelValue::KnightTowerNumInfo>(S_2_C_KNIGHT_TOWER_TEAM_NUM),
    unmarked(take<knight_tower_player_leave_battle>(S_2_C_KNIGHT_TOWER_PLAYER_LEAVE_BATTLE)),
    unmarked(take<knight_tower_team_reconnect_notice>(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE)),
};
