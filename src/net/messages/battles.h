// Requests for battles, and their results.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_BattleRes {
    uint8_t result{};     // 0 or 1 if the battle has taken place
    uint64_t reportId{};  // 0 if there is no report
    uint32_t coolDown{};  // seconds until the player can fight again
    Text<30> serverId;    // the server that stores the report; empty for the player's own server
};

// Attacks the city of the player with this name.
struct Packet_C2S_RequestBattle_PVP {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_BATLE_PVP;
    PlayerName name;
};

// Requests a sample battle, which shows the general's skill.
struct Packet_C2S_GeneralBattleDemo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_BATTLE_DEMO;
    uint32_t generalId{};
};

}  // namespace Protocol
