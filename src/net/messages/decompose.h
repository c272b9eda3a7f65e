// Generals whom the player gives up, and what he has spent on them.
#pragma once
#include "net/messages/generals.h"

constexpr uint32_t C_2_S_REINFORCED_SOLDIER_INFO = 229;
constexpr uint32_t C_2_S_REBUILD_GENERAL = 233;
constexpr uint32_t C_2_S_REBUILD_GENERAL_BY_ITEM = 240;

namespace Protocol {

struct Packet_C2S_RebuildGeneral {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_GENERAL;
    uint32_t generalId{};
};
struct Packet_C2S_RebuildGeneralByItem {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_GENERAL_BY_ITEM;
    uint32_t itemId{}, generalId{};  // the item's unique id
};

struct Packet_S2C_RebuildGeneralInfo {
    int32_t paidGold{}, spentGold{};     // since the event began
    List<uint32_t, int16_t> generalIds;  // given up already
};
struct Packet_S2C_RebuildGeneral {
    uint32_t unknown0{}, unknown4{};
    SGeneralInfo general;
};
struct Packet_S2C_RebuildGeneralByItem {
    uint32_t itemId{}, unknown4{}, unknown8{};
    std::array<uint8_t, 180> unknown12{};
};

// How far the armies that he leads for the legion have raised him.
struct Packet_C2S_LoadRewardGeneralInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_REWARD_GENERAL_INFO;
    uint32_t generalId{};
};
struct Packet_S2C_LoadRewardGeneralInfo {
    uint32_t unknown0{}, level{};
    int32_t exp{};  // since that level
};

// The soldiers of his that were reinforced.
struct Packet_C2S_ReinforcedSoldierInfo {
    static constexpr uint32_t cmdId = C_2_S_REINFORCED_SOLDIER_INFO;
    uint32_t generalId{};
};
struct Packet_S2C_ReinforcedSoldierInfo {
    uint32_t unknown0{};
    std::string types;  // "2,3|4,5"
};

}  // namespace Protocol

// Asks for the generals and the formations anew, and knows none of them until they come, nor what they have reinforced.
void reloadGenerals();
