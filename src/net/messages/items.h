// The player's items and materials.
#pragma once
#include "net/CoolDown.h"

struct ItemData {
    uint32_t uniqueId{};
    uint16_t itemId{};     // id in the table of items
    uint16_t generalId{};  // the general who wears the item; 0 if no general wears it
    CoolDown countdown;    // while it runs, the item lies outside the warehouse, and can't be worn or strengthened
    uint8_t bindType{};    // 1 if locked, 2 if locked by the advanced lock
    uint16_t param{};
};
static_assert(wireSize<ItemData> == 15);

namespace Protocol {

struct Packet_C2S_LoadSingleEquipmentInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_SINGLE_EQUIPMENT_INFO;
    uint32_t uniqueId{};
};
struct Packet_S2C_LoadSingleEquipmentInfo {
    uint32_t uniqueId{};
    uint16_t strengthenLevel{};
    double mainValue{};
    uint32_t subValue{};
    std::array<double, 3> attrValues{};
    int32_t lockSeconds{};  // 0 if not locked, -1 if locked; otherwise the seconds until the unlocking is complete
    Arrived arrived;
    std::array<uint32_t, 3> etchIds{};
    uint8_t bindType{};

    CoolDown unlocking() const { return {lockSeconds, arrived}; }
};
static_assert(wireSize<Packet_S2C_LoadSingleEquipmentInfo> == 59);

struct Packet_S2C_EquipBind {
    uint32_t uniqueId{};
    int32_t lockSeconds{};
    Arrived arrived;
    uint8_t bindType{};
};
static_assert(wireSize<Packet_S2C_EquipBind> == 9);

struct Packet_C2S_EquipmentLoadAll {
    static constexpr uint32_t cmdId = C_2_S_EQUIPMENT_LOADALL;
};
struct Packet_S2C_EquipmentLoadAllResult {
    Block<ItemData, 1800> items;
};
struct Packet_S2C_AddNewEquipment {
    uint32_t uniqueId{}, itemId{};
    uint16_t strengthenLevel{};
    double mainValue{};
    uint32_t subValue{};
    std::array<double, 3> attrValues{};
    uint32_t unknown46{};
    uint32_t countdown{};
    std::array<uint32_t, 3> etchIds{};
};
static_assert(wireSize<Packet_S2C_AddNewEquipment> == 66);
struct Packet_C2S_BuyEquipment {
    static constexpr uint32_t cmdId = C_2_S_BUY_EQUIPMENT;
    uint32_t itemId{};
};
struct Packet_S2C_BuyEquipment {
    uint8_t result{}, state{};  // `result` is 0 if the player has got the item
    uint32_t uniqueId{}, itemId{};
    std::array<double, 3> attrValues{};
};
struct Packet_S2C_ReceiveReward {
    uint32_t uniqueId{}, itemId{};
    std::array<double, 3> attrValues{};
    uint32_t countdown{};
};
struct Packet_S2C_Equipment_Delete {
    uint32_t uniqueId{};
};
struct Packet_S2C_SaleEquipmentFromWareHouse_Result {
    uint8_t result{};
    uint32_t uniqueId{};
};
struct Packet_S2C_CompositeItem {
    uint8_t result{};
    uint32_t uniqueId{};
};
// The text lists removed items, then new ones: "uniqueId,uniqueId;uniqueId,itemId,uniqueId,itemId". The server may
// split this text into several messages.
struct Packet_S2C_UpdateOneKeyCompositeItem {
    uint8_t piece{};  // 255 in the last message
    std::string text;
};
struct Packet_S2C_EtchedHouseCasting {
    // The items that were used up; the new item inherits the attributes of the first one.
    std::array<uint32_t, 3> usedIds{};
    uint32_t uniqueId{}, itemId{};
    uint16_t strengthenLevel{};
};

// The remaining stock of the mall's limited items.
struct Packet_S2C_LoadEquipmentNum {
    struct Item {
        uint32_t itemId{}, count{};
    };
    List<Item, uint32_t> items;
};
// The player's materials, like those for building ships.
struct Packet_S2C_MaterialsCount {
    struct Material {
        uint16_t id{};
        uint32_t count{};
    };
    List<Material> materials;
};

// The storage place that opens next.
struct Packet_S2C_LoadWarehouseCellInfo {
    uint32_t cellId{};   // number among the places that open after a countdown, from 1
    uint32_t elapsed{};  // seconds of the countdown that had passed when the message arrived
    // Gold for skipping the whole countdown. Later, the price is lower, and at the end it is 0.
    uint32_t price{};
    Arrived arrived;
};

struct Packet_S2C_UpdateIntersifyRate {
    uint8_t rate{}, trend{};
};

struct Packet_S2C_CompositePutInItem {
    uint8_t result{};
};
struct Packet_S2C_CompositeTakeOutItem {
    uint8_t result{};
};
struct Packet_S2C_EquipGFItem {
    uint8_t result{};
};
struct Packet_S2C_UnEquipGFItem {
    uint8_t result{};
};

struct MedalInfo {
    static constexpr uint8_t NotOwned = 255;
    uint16_t id{};
    uint8_t slot{};  // 1 to 7 if worn, 0 if not worn, `NotOwned` if the player doesn't have it
    uint32_t progress{};
    uint16_t level{};
};

struct Packet_C2S_LoadAppointInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_APPOINT_INFO;
};

// Special materials: buns, meat, wine, reward orders, pearls, jade, censers, amber, sapphires, and the jade of Langya.
struct Packet_S2C_LoadRewardGeneralResourceInfo {
    std::array<uint32_t, 10> counts{};
};

}  // namespace Protocol
