// Rewards for returning players, for achievements and for daily activities. Also investments and red envelopes.
#pragma once
#include <span>

#include "net/Message.h"

namespace Protocol {

// The event for players who return after a long time
struct Packet_C2S_BackActivityInfo {
    static constexpr uint32_t cmdId = C_2_S_BACK_ACTIVITY_INFO;
};
struct Packet_S2C_BackActivityDaysInfo {
    uint32_t firstValue{}, secondValue{};
    int32_t reachedDays{};
    List<int32_t, int16_t> drawnDays;
};
struct Packet_C2S_BackActivityDrawDaysReward {
    static constexpr uint32_t cmdId = C_2_S_BACK_ACTIVITY_DRAW_DAYS_REWARD;
    int32_t days{};
};
struct Packet_S2C_BackActivityDrawDaysReward {
    int32_t days{};
};
struct Packet_C2S_BackActivityDrawEventReward {
    static constexpr uint32_t cmdId = C_2_S_BACK_ACTIVITY_DRAW_EVENT_REWARD;
    uint32_t ident{};
};
struct Packet_S2C_BackActivityDrawEventReward {
    uint32_t ident{};
};

// Claims a gift. The player earns one for each army of a campaign that he beats in a team.
struct Packet_C2S_AttackMutiNpcReward {
    static constexpr uint32_t cmdId = C_2_S_ATTACK_MUTI_NPC_REWARD;
};

// Achievements
struct Packet_C2S_LoadAchievement {
    static constexpr uint32_t cmdId = C_2_S_LOAD_ACHIEVEMENT;
    uint32_t campaignId{};
};
struct Packet_S2C_LoadAchievement {
    template <class Row, size_t Size>
    struct Slots {
        uint16_t count{};
        std::array<Row, Size> rows{};
        std::span<const Row> used() const { return {rows.data(), std::min<size_t>(count, Size)}; }
    };
    struct Army {
        uint32_t objectId{};
        uint8_t value{};
    };
    uint32_t score{};
    uint8_t percent{};
    Slots<Army, 10> grades;  // the best grade is 1
    Slots<Army, 16> victories;
    Slots<uint32_t, 10> drawn;  // claimed rewards; each number is the score that the reward needs
};
static_assert(wireSize<Packet_S2C_LoadAchievement> == 181);
struct Packet_C2S_DrawAchievementReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_ACHIEVE_REWARD;
    uint32_t campaignId{}, needScore{};
};

// The step challenge. The player pays gold for each draw, which wins one of the rewards that are left.
struct Packet_C2S_ActivityDrawReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_DRAW_REWARD;
};
struct Packet_S2C_ActivityDrawReward {
    uint32_t index{};  // the step whose reward the player has won; the first is 0
};

// Claims a reward of an event from the table "BuiltIn".
struct Packet_C2S_DrawActivityReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_ACTIVITY_REWARD;
    uint32_t ident{};
};

struct Packet_C2S_Investment_Info {
    static constexpr uint32_t cmdId = C_2_S_INVESTMENT_INFO;
    enum Kind : uint8_t { Gold = 27, Silver = 34 };
    uint8_t kind{};
};
struct Packet_S2C_InvestmentInfo {
    uint8_t kind{};
    uint32_t state{};
};
struct Packet_C2S_BuyInvestment {
    static constexpr uint32_t cmdId = C_2_S_BUY_INVESTMENT;
    uint8_t kind{}, planId{};
};
struct Packet_S2C_BuyInvestment {
    uint8_t kind{}, isBought{};
};

// Claims the gift for logging in. The name of the id is misleading.
struct Packet_C2S_ActivityDailyRewardDraw {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_PAY_REWARD_APPSTORE;
    int32_t multiplier{};
};
struct Packet_S2C_ActivityPayRewardAppStoreInfo {
    uint32_t multiplier{};
};

// The stages of a festival
struct Packet_C2S_FestivalActivityLoad {
    static constexpr uint32_t cmdId = C_2_S_FESTIVAL_ACTIVITY_LOAD;
};
struct Packet_S2C_FestivalActivityLoad {
    int32_t progress{}, target{};
    Text<1024> rewards;  // "6x1234,2x500" means the item 1234 and 500 gold. `Reward::Type` lists the types.
};
struct Packet_C2S_FestivalActivityDrawReward {
    static constexpr uint32_t cmdId = C_2_S_FESTIVAL_ACTIVITY_DRAW_REWARD;
    int32_t target{};
};

struct Packet_C2S_OnlineReward {
    static constexpr uint32_t cmdId = C_2_S_ONLINE_REWARD;
    uint32_t kind{};
};

// Vitality: rewards for daily activities. The game doesn't wait for a reply to these requests.
struct Packet_C2S_TakeVitalityReward {
    static constexpr uint32_t cmdId = C_2_S_VITALITY_TAKE_REWARD;
    uint32_t credit{};
};
struct Packet_C2S_Checkin {
    static constexpr uint32_t cmdId = C_2_S_VITALITY_CHECKIN;
};
struct Packet_C2S_TakeCheckinReward {
    static constexpr uint32_t cmdId = C_2_S_VITALITY_TAKE_CHECKIN_REWARD;
    uint32_t days{};
};

struct Packet_C2S_RedPacketsGrab {
    static constexpr uint32_t cmdId = C_2_S_RED_PACKETS_GRAB;
    int32_t round{};
};
struct Packet_S2C_RedPacketsGrab {
    uint32_t unknown{};
    int32_t rewardType{}, amount{};  // `amount` is above 0 if the player has got an envelope
};

}  // namespace Protocol
