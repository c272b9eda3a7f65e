// What the player owns.
#pragma once
#include "net/CoolDown.h"

struct ItemData {
    uint32_t uniqueId{};
    uint16_t itemId{};     // in the table of items
    uint16_t generalId{};  // who wears it, 0 for nobody
    CoolDown countdown;    // while it runs, the item can't be worn or strengthened
    uint8_t bindType{};    // 1 locked, 2 locked by the advanced lock
    uint16_t param{};
};
static_assert(wireSize<ItemData> == 15);

namespace Protocol {

struct Packet_S2C_LoadSingleEquipmentInfo {
    uint32_t uniqueId{};
    uint16_t strengthenLevel{};
    double mainValue{};
    uint32_t subValue{};
    std::array<double, 3> attrValues{};
    int32_t lockSeconds{};  // 0 not locked, -1 locked, else what is left of the unlocking
    Arrived arrived;
    std::array<uint32_t, 3> etchIds{};
    uint8_t bindType{};

    CoolDown unlocking() const { return {uint32_t(lockSeconds), arrived}; }
};
static_assert(wireSize<Packet_S2C_LoadSingleEquipmentInfo> == 59);

struct Packet_S2C_EquipBind {
    uint32_t uniqueId{};
    int32_t lockSeconds{};
    Arrived arrived;
    uint8_t bindType{};
};
static_assert(wireSize<Packet_S2C_EquipBind> == 9);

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
    uint8_t result{}, state{};  // both 0 when bought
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
// In pieces: "uniqueId,…;uniqueId,itemId,…" are the items that are gone and those that have come.
struct Packet_S2C_UpdateOneKeyCompositeItem {
    uint8_t piece{};  // 255 for the last
    std::string text;
};
struct Packet_S2C_EtchedHouseCasting {
    std::array<uint32_t, 3> usedIds{};  // the first is the item that was cast
    uint32_t uniqueId{}, itemId{};
    uint16_t strengthenLevel{};
};

// How many are left of what the mall sells in limited numbers.
struct Packet_S2C_LoadEquipmentNum {
    struct Item {
        uint32_t itemId{}, count{};
    };
    List<Item, uint32_t> items;
};
// What the player has for building ships.
struct Packet_S2C_MaterialsCount {
    struct Material {
        uint16_t id{};
        uint32_t count{};
    };
    List<Material> materials;
};

// The place of the store that opens next.
struct Packet_S2C_LoadWarehouseCellInfo {
    uint32_t cellId{};   // from 1
    uint32_t elapsed{};  // seconds on arrival
    uint32_t price{};    // of opening it at once, from the beginning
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
    uint16_t id{};
    uint8_t slot{};  // 1 to 7 worn, 0 not worn, 255 not owned
    uint32_t progress{};
    uint16_t level{};
};

struct Packet_C2S_EquipmentLoadAll {
    static constexpr uint32_t cmdId = C_2_S_EQUIPMENT_LOADALL;
};
struct Packet_C2S_LoadSingleEquipmentInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_SINGLE_EQUIPMENT_INFO;
    uint32_t uniqueId{};
};
struct Packet_C2S_LoadAppointInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_APPOINT_INFO;
};

// Materials that are counted apart; `getEpiphanyMaterialNumById` knows which they are.
struct Packet_S2C_LoadRewardGeneralResourceInfo {
    std::array<uint32_t, 10> counts{};
};

}  // namespace Protocol
