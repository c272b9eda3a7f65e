// Battles that have been fought, and their reports.
#pragma once
#include "net/Message.h"

constexpr uint32_t C_2_S_GENERAL_BATTLE_DEMO = 236;

namespace Protocol {

struct Packet_S2C_BattleRes {
    uint8_t result{};     // there is a report for 0 and 1
    uint64_t reportId{};  // 0 for none
    uint32_t coolDown{};  // seconds until the next battle
    Text<30> serverId;    // whose report it is, empty for the player's own server
};

// Attacks another player's city.
struct Packet_C2S_RequestBattle_PVP {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_BATLE_PVP;
    Text<36> name;
};

// A general's skill, shown in a battle.
struct Packet_C2S_GeneralBattleDemo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_BATTLE_DEMO;
    uint32_t generalId{};
};

}  // namespace Protocol
