// Actions on equipment, like wearing, exchanging, locking, strengthening and recasting it.
#pragma once
#include <algorithm>

#include "net/Message.h"

namespace Protocol {

constexpr uint32_t AllWorn = uint32_t(-1);  // used as a unique id, it means all pieces that the general wears

struct Packet_C2S_EquipItem {
    static constexpr uint32_t cmdId = C_2_S_EQUIP_ITEM;
    uint32_t generalId{}, uniqueId{};
};
struct Packet_C2S_UnEquitItem {
    static constexpr uint32_t cmdId = C_2_S_UNEQUIP_ITEM;
    uint32_t generalId{}, uniqueId{};
};
struct Packet_S2C_ItemChangeRes {
    enum Result : uint8_t { Worn, WearRefused, TakenOff, TakeOffRefused, Failed };
    uint8_t result{};
    uint32_t generalId{}, uniqueId{};
    uint8_t unknown9{};
    uint32_t replacedId{};  // the piece that the general wore in this place before, -1 for none
    uint8_t unknown14{};
};
static_assert(wireSize<Packet_S2C_ItemChangeRes> == 15);

struct Packet_C2S_ExchangeItem {
    static constexpr uint32_t cmdId = C_2_S_EXCHANGE_ITEM;
    uint16_t leftId{}, rightId{};
};
struct Packet_S2C_ExchangeItem {
    uint8_t result{};
};

// Locks an item, begins to unlock it, or cancels the unlocking.
struct Packet_C2S_EquipBind {
    static constexpr uint32_t cmdId = C_2_S_EQUIP_BIND;
    uint32_t uniqueId{};
    uint8_t bindType{};
};
struct Packet_C2S_ShowEquipment {
    static constexpr uint32_t cmdId = C_2_S_SHOW_EQUIPMENT;
    uint8_t channel{};
    uint32_t uniqueId{};
};

struct Packet_S2C_DrawEquipment {
    uint8_t result{};
    uint32_t uniqueId{};
};
struct Packet_S2C_EquipmentAction {
    uint8_t result{};
    uint32_t uniqueId{};
    uint8_t action{};  // 1 for strengthening; 2 and 3 lower the level
    uint32_t coolDown{}, newLevel{};
    uint32_t silver{};  // what the player gets back when the level is lowered
};

// The player recasts the extra attributes of a piece of equipment. The results take effect only when he accepts them.
struct Packet_S2C_LoadRebuildInfo {
    static constexpr double NoResult = -100;

    uint64_t equipId{};
    uint8_t kind{};  // kind of recasting; only 4 uses up a second piece, `materialId`
    uint64_t materialId{};
    std::array<double, 3> results{NoResult, NoResult, NoResult};
    uint32_t discount{}, freeUsed{};

    bool hasResults() const { return std::ranges::find(results, NoResult) == results.end(); }
};
static_assert(wireSize<Packet_S2C_LoadRebuildInfo> == 49);
struct Packet_S2C_RebuildResult {
    uint8_t result{};
    std::array<double, 3> results{};
    uint32_t unknown25{}, unknown29{}, freeUsed{};
};
struct Packet_S2C_UpdateRebuild {
    uint8_t result{};
};

struct Packet_S2C_EtchedHouseStampUpgrade {
    uint32_t uniqueId{}, kind{}, etchId{};
};

}  // namespace Protocol
