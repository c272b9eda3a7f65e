// Fields outside the cities. The map shows them page by page.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct AreaResInfo {
    uint32_t fieldId{};
    Text<36> holder;
    Text<9> flag;
    uint8_t isMarked{};
    CoolDown left;
};
static_assert(wireSize<AreaResInfo> == 58);
struct Packet_C2S_AreaResInfo {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_AREA_RES_INDO;
    uint32_t worldId{}, page{};
};
// All fields of a page, or only those that have changed.
struct Packet_S2C_AreaResInfo {
    static constexpr size_t WholePage = 20;
    uint32_t worldId{}, page{};
    List<AreaResInfo, uint8_t> fields;
};

// The player has tried to plunder a field. `result` is 0 for a success.
struct Packet_S2C_PlunderRes {
    enum Kind : uint8_t { Food = 2, Silver = 3 };
    uint8_t result{}, kind{};
    uint32_t coolDown{};  // seconds until the player can plunder again
    uint32_t used{};      // number of plunders today
    uint32_t amount{};
};

}  // namespace Protocol
