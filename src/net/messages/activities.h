// Events that open for some days, and the gifts that wait for those who play.
#pragma once
#include "net/CoolDown.h"

constexpr uint32_t C_2_S_RED_PACKETS_INFO = 1569;

namespace Protocol {

struct Packet_S2C_ActivityDay {
    uint8_t type{};
    Text<99> name;
    uint32_t status{};  // meaning depends on the type; negative where the event is closed
    uint32_t unknown2{}, endTime{};
};
// An event in detail. What its text says depends on the type.
struct Packet_S2C_ActivityInfo {
    uint32_t type{};
    int64_t startTime{}, endTime{};
    Text<1998> text;  // JSON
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
    uint32_t value{};     // of one for the time online, the seconds to wait
    Arrived arrived;
    CoolDown wait() const { return {value, arrived}; }
};

struct Packet_C2S_LoadPlayerActivityInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_PLAYER_ACTIVITY_INFO;
};
struct Packet_S2C_LoadPlayerActivityInfo {
    struct Taken {
        uint32_t ident{}, times{};
    };
    uint8_t kind{};
    CoolDown timeLeft;
    List<Taken, int16_t> taken;  // of its rewards
};
struct Packet_C2S_OnlineRewardIndex {
    static constexpr uint32_t cmdId = C_2_S_ONLINE_REWARD_INDEX;
};
struct Packet_C2S_OnlineRewardBetaIndex {
    static constexpr uint32_t cmdId = C_2_S_ONLINE_REWARD_BETA_INDEX;
};
// A reward is taken.
struct Packet_S2C_OnlineRewardOK {
    enum Kind { Once, Online, Offline, Login, FirstPay, SuperFirstPay };
    uint32_t kind{};
    uint32_t value{};  // which one it was
};

// Red envelopes are thrown in rounds.
struct Packet_C2S_RedPacketsInfo {
    static constexpr uint32_t cmdId = C_2_S_RED_PACKETS_INFO;
};
struct Packet_S2C_RedPacketsInfo {
    struct Round {
        uint32_t taken{}, unknown{};
    };
    List<Round, int16_t> rounds;
};
struct Packet_S2C_RedPacketsRewardInfo {
    struct Reward {
        uint32_t round{}, amount{};
    };
    List<Reward, int16_t> rewards;  // the player's
};

// Something new behind a button.
struct Packet_S2C_RedPointTip {
    uint32_t key{}, value{};
};

}  // namespace Protocol
