// Rewards for logging in and for time online.
#pragma once
#include "net/Message.h"

namespace Protocol {

// The monthly sign-in: each day of the month has its reward.
struct Packet_C2S_LoadActivitySignInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_ACTIVITY_SIGN_INFO;
};
struct Packet_S2C_LoadActivitySignInfo {
    uint32_t year{}, month{}, today{};
    uint32_t signedDays{};  // one bit for each day on which the player has signed in; the first day has the lowest bit
    uint32_t unknown{};
    uint32_t lastSignedDay{};
};
static_assert(wireSize<Packet_S2C_LoadActivitySignInfo> == 24);

struct Packet_C2S_ActivitySignIn {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_SIGN_IN;
    enum For : uint8_t { Today, MissedDays };
    uint8_t days{};
};
struct Packet_S2C_ActivitySignIn {
    static constexpr uint8_t Refused = 1;
    uint8_t result{};
    uint32_t signedDays{};
};
static_assert(wireSize<Packet_S2C_ActivitySignIn> == 5);

// Claims a reward for time online. `Packet_S2C_OnlineRewardStatus` in events.h tells when it is due.
struct Packet_C2S_DrawOnlineReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_ONLINE_REWARD;
};

// Gifts for logging in on several days. The list has only the days that the player has reached.
struct SevenDaysLoginRewardInfo {
    uint32_t day{};
    uint8_t isTaken{};
};
struct Packet_S2C_SevenDaysLoginRewardInfo {
    List<SevenDaysLoginRewardInfo, int16_t> days;
};
struct Packet_C2S_GetSevenDaysLoginReward {
    static constexpr uint32_t cmdId = C_2_S_GET_SEVEN_DAYS_LOGIN_REWARD;
    uint32_t day{};
};
struct Packet_S2C_GetSevenDaysLoginReward {
    uint32_t day{};
};

}  // namespace Protocol
