// Events that run for some days, and rewards for logging in and for time online.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct Packet_S2C_ActivityDay {
    uint8_t type{};
    Text<99> name;
    // For most types, the event is closed if this is negative as an int32_t. Other values depend on the event's type.
    uint32_t status{};
    uint32_t unknown2{}, endTime{};
};
// Details of an event. The fields of the JSON in `text` depend on the event's type.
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
    // The server sends the name of a picture. The handler stores the names of two frames of a sprite sheet instead.
    Text<99> images;
};

struct Packet_C2S_OnlineRewardIndex {
    static constexpr uint32_t cmdId = C_2_S_ONLINE_REWARD_INDEX;
};
struct Packet_S2C_OnlineRewardIndex {
    enum Kind { Once, Online, Offline, Login };
    uint32_t kind{};
    uint32_t rewardId{};  // 0 if there is no reward to claim
    uint32_t value{};     // `Online`: seconds until the player can claim the reward; `Offline`: a factor for its amount
    Arrived arrived;
    CoolDown wait() const { return {int32_t(value), arrived}; }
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
    List<Taken, int16_t> taken;  // rewards that the player has claimed, and how often
};
struct Packet_C2S_OnlineRewardBetaIndex {
    static constexpr uint32_t cmdId = C_2_S_ONLINE_REWARD_BETA_INDEX;
};
// The player has claimed a reward.
struct Packet_S2C_OnlineRewardOK {
    enum Kind { Once, Online, Offline, Login, FirstPay, SuperFirstPay };
    uint32_t kind{};
    uint32_t value{};  // the reward's id; for SuperFirstPay the new status of the reward
};

// Red envelopes: an event in which the player can grab a gift in each round.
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
    List<Reward, int16_t> rewards;  // what the player has won in each round
};

// Shows or hides the red dot on a button. `value` is 1 to show it.
struct Packet_S2C_RedPointTip {
    uint32_t key{}, value{};
};

}  // namespace Protocol
