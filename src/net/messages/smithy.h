// Improving equipment: strengthening, recasting, attribute stones and casting. Also utensils, which help all generals
// of the player.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_EquipmentAction {
    static constexpr uint32_t cmdId = C_2_S_EQUIPMENT_ACTION;
    uint32_t uniqueId{};
    uint8_t action{};  // 1 to raise the level by one, 2 to lower it by one, 3 to lower it to the first level
    uint8_t useGold{};
    uint32_t count{};
};

// Recasting changes the extra attributes of a piece of equipment. The server remembers the pieces in the two slots.
enum RebuildSlot : uint8_t { RecastSlot = 1, MaterialSlot };
struct Packet_C2S_LoadRebuildInfo {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_EQUIPMENT_LOAD_INFO;
};
struct Packet_C2S_RebuildEquip {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_EQUIPMENT_REBUILD;
    uint64_t equipId{};
    uint8_t kind{};
    uint64_t materialId{};
    std::array<uint32_t, 2> lockedAttrs{};  // numbers (8 to 10) of attributes that must not change; 0 for none
};
struct Packet_C2S_ResetRebuild {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_EQUIPMENT_RESET;
};
struct Packet_C2S_UpdateRebuildResult {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_EQUIPMENT_UPDATE;
};
struct Packet_C2S_RebuildPutEquipment {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_EQUIPMENT_PUT;
    uint64_t uniqueId{};
    uint8_t slot{};
};
struct Packet_C2S_RebuildEquipUnload {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_EQUIPMENT_UNLOAD;
    uint8_t slot{};
};
struct Packet_C2S_RebuildChangeType {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_EQUIPMENT_CHANGE_TYPE;
    uint8_t kind{};
};
struct Packet_S2C_ResetRebuild {
    uint8_t result{};
};
struct Packet_S2C_PutRebuildEquip {
    uint8_t result{};
};
struct Packet_S2C_UnloadRebuildEquip {
    uint8_t result{};
};
struct Packet_S2C_RebuildChangeType {
    uint8_t result{};
};

// Attribute stones. Each one increases an attribute by 1.
struct Packet_C2S_RebuildEqAttStone {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_EQUIPMENT_ATT_STONE;
    uint32_t stoneId{};
};
struct Packet_S2C_RebuildEqAttStone {
    uint32_t uniqueId{}, stoneId{};
};
struct Packet_C2S_AttStone {
    static constexpr uint32_t cmdId = C_2_S_ATT_STONE;
    uint32_t stoneId{}, count{};  // `count` is the number of stones of the next better kind that the player makes
};
struct Packet_C2S_BuyBussinessMan {
    static constexpr uint32_t cmdId = C_2_S_BUY_BUSSINESS_MAN;
};
struct Packet_S2C_BuyBussinessMan {
    struct Stone {
        uint32_t stoneId{}, count{};
    };
    List<Stone> stones;  // the player's stones
};

struct Packet_S2C_ShowJadesNum {
    List<uint32_t, uint32_t> counts;  // first purple, then orange jades
};

struct Packet_C2S_EtchedHouseCasting {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_CASTING;
    std::array<uint32_t, 3> usedIds{};  // the first one is the item that becomes better
};

// Utensils strengthen the player's whole army. Three slots hold those in use, and two more hold equal ones to combine.
struct Packet_C2S_CompositePutInItem {
    static constexpr uint32_t cmdId = C_2_S_COMPOSITE_PUTIN_ITEM;
    uint8_t slot{}, unknown1 = 255;
    uint32_t uniqueId{};
};
struct Packet_C2S_CompositeTakeOutItem {
    static constexpr uint32_t cmdId = C_2_S_COMPOSITE_TAKEOUT_ITEM;
    uint8_t slot{};
    uint32_t uniqueId{};
};
struct Packet_C2S_CompositeItem {
    static constexpr uint32_t cmdId = C_2_S_COMPOSITE_ITEM;
    std::array<uint32_t, 2> uniqueIds{};
};
struct Packet_C2S_EquipGFItem {
    static constexpr uint32_t cmdId = C_2_S_EQUIP_GF_ITEM;
    uint8_t slot{}, unknown1 = 255;
    uint32_t uniqueId{};
};
struct Packet_C2S_UnEquipGFItem {
    static constexpr uint32_t cmdId = C_2_S_UNEQUIP_GF_ITEM;
    uint8_t slot{};
};
struct Packet_C2S_OneKeyCompositeItem {
    static constexpr uint32_t cmdId = C_2_S_ONE_KEY_COMPOSITE_ITEM;
};

}  // namespace Protocol
