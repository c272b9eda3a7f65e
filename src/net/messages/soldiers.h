// Which soldiers a general leads, and how he starts his life anew.
#pragma once
#include "net/Message.h"

namespace Protocol {

// Asks for two other types of soldiers, and takes them.
struct Packet_C2S_RebuildSoldier {
    static constexpr uint32_t cmdId = 185;
    uint32_t generalId{};
};
struct Packet_C2S_RebuildSoldier_Res {
    static constexpr uint32_t cmdId = 186;
    uint32_t generalId{};
    uint8_t choice{};
};
struct Packet_C2S_TransferSoldier {
    static constexpr uint32_t cmdId = 187;
    uint32_t generalId{};
};
struct Packet_C2S_Reincarnation {
    static constexpr uint32_t cmdId = 188;
    enum Kind : uint8_t { FromLevelOne, ForGold, ForGoldAndMerit };  // the last two keep his level
    uint32_t generalId{};
    uint8_t kind{};
};
struct Packet_C2S_SetGenaralBattleSoldier {
    static constexpr uint32_t cmdId = 193;
    uint32_t generalId{}, soldierType{};
};
struct Packet_C2S_ReinforcedSoldier {
    static constexpr uint32_t cmdId = 228;
    uint32_t generalId{}, soldierType{};
};

}  // namespace Protocol
