// A general's types of soldiers, and his reincarnation, which raises his attributes.
#pragma once
#include "net/Message.h"

namespace Protocol {

// Packet_C2S_RebuildSoldier requests an offer of two types of soldiers for a general. Packet_C2S_RebuildSoldier_Res
// accepts the offer.
struct Packet_C2S_RebuildSoldier {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_SOLDIER;
    uint32_t generalId{};
};
struct Packet_C2S_RebuildSoldier_Res {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_SOLDIER_RES;
    uint32_t generalId{};
    uint8_t choice{};
};
struct Packet_C2S_TransferSoldier {
    static constexpr uint32_t cmdId = C_2_S_TRANSFER_SOLDIER;
    uint32_t generalId{};
};
struct Packet_C2S_Reincarnation {
    static constexpr uint32_t cmdId = C_2_S_REINCARNATION;
    // With `ForGold` and `ForGoldAndMerit`, the general doesn't return to level 1.
    enum Kind : uint8_t { FromLevelOne, ForGold, ForGoldAndMerit };
    uint32_t generalId{};
    uint8_t kind{};
};
struct Packet_C2S_SetGenaralBattleSoldier {
    static constexpr uint32_t cmdId = C_2_S_GENARAL_SET_BATTLE_SOLDIER;
    uint32_t generalId{}, soldierType{};
};
struct Packet_C2S_ReinforcedSoldier {
    static constexpr uint32_t cmdId = C_2_S_REINFORCED_SOLDIER;
    uint32_t generalId{}, soldierType{};
};

}  // namespace Protocol
