// Soul beasts, which strengthen the player's generals.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_GeneralSoulInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_INFO;
};
struct Packet_S2C_GeneralSoulInfo {
    int32_t dragon{}, tiger{}, basaltic{}, suzaku{}, kunpeng{};  // experience of each beast
    // Server time at which the lock of the soul beasts ends, or -1 if it has no end. The older dialog reads this number
    // as bits instead: one for each star that is lit.
    int32_t lockTimestamp{};
};

// Starts the countdown that unlocks the beasts. A second request cancels it. After the countdown, a request locks them
// again.
struct Packet_C2S_GeneralSoulLock {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_WORSHIP;
};
struct Packet_C2S_GeneralSoulLevelUp {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_LEVELUP;
    uint32_t count{};  // how often the player feeds the beasts; each time costs five souls
};
struct Packet_C2S_GeneralSoulReset {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_RESET;
    // 0 resets all five beasts. Otherwise one beast keeps its experience, and `type` is its `SoulBeast::resetType`.
    uint32_t type{};
};

struct Packet_C2S_GeneralSoulEquipInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_EQUIP_INFO;
    uint32_t generalId{};
};
// The reply to a level-up or a reset has the experience that each beast has received. The reply to
// Packet_C2S_GeneralSoulEquipInfo has the beasts of one general: the level in the lowest byte, and the experience in
// the 16 bits above it.
struct Packet_S2C_GeneralSoulEquipInfo {
    int32_t dragon{}, tiger{}, basaltic{}, suzaku{}, kunpeng{}, extra{};
};

struct Packet_C2S_GeneralSoulAttack {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_ATTACK;
    uint32_t star{};  // the first star is 1
    uint8_t protect{};
};
struct Packet_S2C_GeneralSoulBattle {
    uint64_t battle_report_id{};
    uint32_t iswin{};
    Text<36> npc_name;
};

}  // namespace Protocol
