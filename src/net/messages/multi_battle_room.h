// The room in which the players of two sides meet before a group battle.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct Packet_S2C_MutiBattlerPVPAddRep {
    uint8_t unknown0{};
    uint32_t battleId{};
    std::array<uint8_t, 4> lamps{};  // 1 for a lit lamp; the player lights the lamps by inspiring his soldiers
    std::array<uint8_t, 2> ownCounters{};
    // Time until the player can inspire his soldiers again, and until the battle begins.
    CoolDown inspiration, start;
};
static_assert(wireSize<Packet_S2C_MutiBattlerPVPAddRep> == 19);

struct Packet_C2S_RequestMutiBattleExit {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_MUTI_BATTLE_EXIT;
    uint32_t battleId{};
};
struct Packet_C2S_RequestMutiBattleInspire {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_MUTIL_BATTLE_INSPIRE;
    uint32_t battleId{};
    uint8_t inspireType{};  // 0 for the left inspire button, 1 for the right one
};
struct Packet_S2C_MutiBattleInspire {
    uint8_t result{};  // 0 for success
    uint8_t level{};   // 1 to 4 for the lamp that lights up, other values for none
    CoolDown coolDown;
};

struct MutiBattlerAttackerData {
    Text<36> name;
    std::array<uint8_t, 2> counters{};
};
struct Packet_S2C_MutiBattlerPVPAttackerData {
    uint8_t unknown0{};
    uint8_t side{};  // 1 for attackers, 2 for defenders
    List<MutiBattlerAttackerData, uint8_t> players;
};
struct Packet_S2C_MutiBattlerPlayerChange {
    enum Action { Joins, Leaves, Changes };
    uint8_t unknown0{}, action{}, side{};
    MutiBattlerAttackerData player;
};

}  // namespace Protocol
