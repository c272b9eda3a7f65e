// Events that open for some days, and the gifts that wait for those who play.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_ActivityDay {
    uint8_t type{};
    Text<99> name;
    uint32_t status{};  // meaning depends on the type; negative where the event is closed
    uint32_t unknown2{}, endTime{};
};
struct Packet_S2C_ActivityStatusInfo {
    uint32_t value{};
    uint8_t type{};
};
struct Packet_S2C_FestivalActivityState {
    uint32_t startTime{}, endTime{};
    uint8_t isOpen{};
    Text<30> name;
    Text<99> images;  // two frames: the button and the button pressed
};

struct Packet_S2C_OnlineRewardIndex {
    enum Kind { Once, Online, Offline, Login };
    uint32_t kind{};
    uint32_t rewardId{};  // 0 once it is taken
    uint32_t value{};     // of one for the time online, the seconds to wait since the arrival
    Arrived arrived;
};

struct Packet_C2S_LoadPlayerActivityInfo {
    static constexpr uint32_t cmdId = 399;
};
struct Packet_C2S_OnlineRewardIndex {
    static constexpr uint32_t cmdId = 539;
};
struct Packet_C2S_OnlineRewardBetaIndex {
    static constexpr uint32_t cmdId = 541;
};
struct Packet_C2S_RedPacketsInfo {
    static constexpr uint32_t cmdId = 1569;
};

}  // namespace Protocol
