// The assistant, which does daily chores for the player.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_AssistantSetting {
    static constexpr uint32_t cmdId = C_2_S_ASSISTANT_SETTING;
    Text<1800> settings;
};
struct Packet_S2C_AssistantSetting {
    Text<1800> settingInfo;
    uint8_t isDrawSalary{};
    uint32_t patrol_nums{}, voyage_nums{}, produce_nums{}, talk_counts{}, free_soldier_nums{};
    uint32_t perDayCollectionTotalNum{}, perDayCollectionNum{};
    uint32_t huntingNum{}, towerOrderNum{}, playJarNum{}, dayTaskNum{}, dispatchNum{}, perDayContribute{};
    uint32_t isOfficerSelectDay{};  // 1 if the player has already drawn the salary of his office today
    uint32_t questTimes{}, unknown1863{}, autoRepair{}, cityBattle{};
    std::array<uint32_t, 2> unknown1875{};
};
static_assert(wireSize<Packet_S2C_AssistantSetting> == 1883);

struct Packet_C2S_ShipAutoRepair {  // switches the automatic repair on or off
    static constexpr uint32_t cmdId = C_2_S_SHIP_AUTO_REPAIR;
};

}  // namespace Protocol
