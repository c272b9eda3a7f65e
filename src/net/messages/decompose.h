// The player resets a general to level 1 for a refund.
#pragma once
#include "net/messages/generals.h"

namespace Protocol {

struct Packet_C2S_RebuildGeneral {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_GENERAL;
    uint32_t generalId{};
};
struct Packet_C2S_RebuildGeneralByItem {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_GENERAL_BY_ITEM;
    uint32_t itemId{}, generalId{};  // `itemId` is the item's unique id
};

struct Packet_S2C_RebuildGeneralInfo {
    // Gold that the player has bought and spent during the event. The event lets him reset certain generals.
    int32_t paidGold{}, spentGold{};
    List<uint32_t, int16_t> generalIds;  // generals that the event no longer lets the player reset
};
struct Packet_S2C_RebuildGeneral {
    uint32_t unknown0{}, unknown4{};
    SGeneralInfo general;
};
struct Packet_S2C_RebuildGeneralByItem {
    uint32_t itemId{}, unknown4{}, unknown8{};
    std::array<uint8_t, 180> unknown12{};
};

// Gifts, like food and silver, raise a general's reward level. A higher level lets him lead more soldiers.
struct Packet_C2S_LoadRewardGeneralInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_REWARD_GENERAL_INFO;
    uint32_t generalId{};
};
struct Packet_S2C_LoadRewardGeneralInfo {
    uint32_t unknown0{}, level{};
    int32_t exp{};  // experience since the last level
};

// The types of soldiers that a general has reinforced.
struct Packet_C2S_ReinforcedSoldierInfo {
    static constexpr uint32_t cmdId = C_2_S_REINFORCED_SOLDIER_INFO;
    uint32_t generalId{};
};
struct Packet_S2C_ReinforcedSoldierInfo {
    uint32_t unknown0{};
    std::string types;  // pairs of the old and the new type: "2,3|4,5"
};

}  // namespace Protocol
