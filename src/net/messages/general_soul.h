// The five soul beasts, and the stars that the older soul dialog attacks.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_GeneralSoulInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_INFO;
};
struct Packet_S2C_GeneralSoulInfo {
    int32_t dragon{}, tiger{}, basaltic{}, suzaku{}, kunpeng{};  // experience
    // When the lock ends; -1 while it has no end. To the older dialog its bits are the stars that are lit.
    int32_t lockTimestamp{};
};

// Begins the countdown of the lock, gives it up, or locks anew: the server knows which is due.
struct Packet_C2S_GeneralSoulLock {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_WORSHIP;
};
struct Packet_C2S_GeneralSoulLevelUp {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_LEVELUP;
    uint32_t count{};  // of five soul points each
};
struct Packet_C2S_GeneralSoulReset {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_RESET;
    uint32_t type{};  // the cost type of a beast, or 0 for all
};

struct Packet_C2S_GeneralSoulEquipInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_EQUIP_INFO;
    uint32_t generalId{};
};
// What an injection or a reset has given each beast. Asked for one general, his packed levels.
struct Packet_S2C_GeneralSoulEquipInfo {
    int32_t dragon{}, tiger{}, basaltic{}, suzaku{}, kunpeng{}, extra{};
};

struct Packet_C2S_GeneralSoulAttack {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SOUL_ATTACK;
    uint32_t star{};  // from 1
    uint8_t protect{};
};
struct Packet_S2C_GeneralSoulBattle {
    uint64_t battle_report_id{};
    uint32_t iswin{};
    Text<36> npc_name;
};

}  // namespace Protocol
