// The events in the menu of events, and the rewards for recharging.
#pragma once
#include "net/CoolDown.h"

constexpr uint32_t C_2_S_ACTIVITY_MASTER_LV_TARGET_REWARD = C_2_S_ACTIVITY_ROTARY_DRAW;

namespace Protocol {

// Rewards for goals and rankings. The first `step` is 0, the first `row` is 1.
struct Packet_C2S_ActivityLvTargetReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_LV_TARGET_REWARD;
    uint32_t step{};
};
struct Packet_C2S_ActivityPrestigeTargetReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_PRESTIGE_TARGET_REWARD;
    uint32_t step{};
};
struct Packet_C2S_ActivityMasterLvTargetReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_MASTER_LV_TARGET_REWARD;
    uint32_t step{};
};
struct Packet_C2S_GetVipGiftReward {
    static constexpr uint32_t cmdId = C_2_S_GET_VIP_GIFT_REWARD;
    uint8_t step{};
};
struct Packet_C2S_ActivityLvRankReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_LV_RANK_REWARD;
    uint32_t row{};
};
struct Packet_C2S_ActivityTowerRankReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_TOWER_RANK_REWARD;
    uint32_t row{};
};
struct Packet_C2S_ActivityLoginDayReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_LOGIN_DAY_REWARD;
    uint32_t day{};
};
struct Packet_S2C_ActivityRewardInfo {
    uint32_t index{};
    uint8_t type{};
};

// Rewards for spending gold or military orders
struct ConsumeRewardInfo {
    uint32_t golden_coins{};
    uint8_t get_state{};  // 1 if the player has claimed the reward
};
struct Packet_S2C_LoadConsumeReward {
    uint8_t index{};
    uint32_t cost_coins{};
    List<ConsumeRewardInfo> rewards;
};
struct Packet_C2S_GetConsumeReward {
    static constexpr uint32_t cmdId = C_2_S_GET_CONSUME_REWARD;
    uint8_t type{};
    uint32_t threshold{};
};
struct Packet_S2C_GetConsumeRewardReply {
    static constexpr uint8_t Granted = 1;
    uint32_t threshold{};
    uint8_t result{};
};
struct Packet_C2S_ActivityConsumeOrderReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_CONSUME_ORDER_REWARD;
    uint32_t orders{};
};
struct Packet_S2C_ActivityConsumeOrderReward {
    uint32_t orders{}, status{};
};

// Smelting
struct Packet_S2C_SmeltInfo {
    int32_t progress{};
    uint16_t claimed{};  // one bit for each reward that the player has claimed
};
struct Packet_C2S_SmeltDrawReward {
    static constexpr uint32_t cmdId = C_2_S_SMELT_DRAW_REWARD;
    uint32_t threshold{};
};
struct Packet_S2C_SmeltDrawReward {
    uint32_t threshold{};
};

// Rewards for the level of the player's legion. When the legion has reached a new level, the leader reports it with
// `Crops_reward_gain`. `Crops_reward_gain_by_member` claims the player's own reward.
struct Packet_C2S_Crops_reward_status {
    static constexpr uint32_t cmdId = C_2_S_CROPS_REWARD_STATUS;
};
struct Packet_C2S_Crops_reward_gain {
    static constexpr uint32_t cmdId = C_2_S_CROPS_REWARD_GAIN;
};
struct Packet_C2S_Crops_reward_gain_by_member {
    static constexpr uint32_t cmdId = C_2_S_CROPS_REWARD_GAIN_BY_MEMBER;
};
struct Packet_S2C_CropsRewardStatus {
    int32_t claimedLevel{}, claimableRow{};
    uint16_t unknown{};
};
struct Packet_S2C_CropsRewardGet {
    uint32_t row{};
};

// Rewards for certain generals that the player has or can recruit
struct Packet_C2S_LOAD_EPIPHANY_INFO {
    static constexpr uint32_t cmdId = C_2_S_LOAD_EPIPHANY_INFO;
};
struct EpiphanyRewardInfo {
    uint32_t generalId{};
    uint8_t state{};  // 1 if the player hasn't claimed the reward yet
};
struct Packet_S2C_LoadEpiphanyInfo {
    List<EpiphanyRewardInfo, int16_t, 400> generals;
};
struct Packet_C2S_GetEpiphanyReward {
    static constexpr uint32_t cmdId = C_2_S_GET_EPIPHANY_REWARD;
    uint32_t generalId{};
};
struct Packet_S2C_GetEpiphanyReward {
    uint32_t generalId{};
};

// The player exchanges goods for gifts. The first `offer` is 1.
struct Packet_C2S_SeaFestExchangeGift {
    static constexpr uint32_t cmdId = C_2_S_SEA_FEST_EXCHANGE_GIFT;
    uint8_t offer{};
    List<uint32_t, uint8_t> uniqueIds;
};
struct Packet_S2C_SeaFestExchangeGift {
    uint8_t offer{};  // 0 if nothing was exchanged
};

// Rewards for single recharges
struct Packet_C2S_ActivityPayReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_PAY_REWARD;
};
struct Packet_S2C_ActivityPayReward {
    uint32_t startTime{}, endTime{};
    std::string rewardText;  // the rewards of each tier as JSON
    // "prefix:100,2|300,1" means that the player can still claim the tier of 100 gold twice, and that of 300 gold once.
    // The game ignores the prefix.
    std::string claimText;
};
struct Packet_C2S_ActivityPayRewardReceive {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_PAY_REWARD_RECEIVE;
    uint32_t tierKey{};
};
struct Packet_S2C_ActivityPayRewardReceive {
    uint32_t tierKey{};
};

// Rewards for the sum of all recharges
struct Packet_C2S_PayActivityLoad {
    static constexpr uint32_t cmdId = C_2_S_PAY_ACTIVITY_LOAD;
};
constexpr int MAX_PAY_ACTIVITY_COUNT = 20;
struct PayActivityInfo {
    int32_t threshold{};
    uint8_t isClaimed{};
    Text<100> rewards;
};
struct Packet_S2C_PayActivityLoad {
    int32_t totalGold{}, startTime{}, endTime{}, resets{};
    List<PayActivityInfo, int16_t, MAX_PAY_ACTIVITY_COUNT> tiers;
};
struct Packet_C2S_PayActivityDrawReward {
    static constexpr uint32_t cmdId = C_2_S_PAY_ACTIVITY_DRAW_REWARD;
    int32_t threshold{};
};
struct Packet_S2C_PayActivityDrawReward {
    uint32_t unknown{};
    uint8_t result{};  // 0 if the player has got the reward
};

// Rewards for a recharge today, and for recharges on several days
struct Packet_C2S_GetRechargeReward {
    static constexpr uint32_t cmdId = C_2_S_GET_RECHARGE_REWARD;
};
struct Packet_S2C_ActivityDailyRechargeInfo {
    int32_t rechargeAmount{};
    // The low byte counts the days with enough recharges. From bit 16 on, each claimed day has a bit.
    uint32_t activityValue{};
};
struct Packet_C2S_ActivityDailyRechargeDrawReward {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD;
    int32_t rewardKey{};
};
struct Packet_S2C_ActivityDailyRechargeRewardDraw {
    int32_t drawValue{};
    uint32_t activityValue{};
};

// The festival
struct Packet_S2C_FestivalStat {
    uint8_t isOver = 1;
    Text<99> name;
};
struct Packet_C2S_LoadFestivalInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_FESTIVAL_INFO;
};
struct Packet_S2C_LoadFestivalInfo {
    Text<99> name, unknown;
    uint32_t points{}, gifts{};
    CoolDown remaining;
    List<double> bonuses;  // above 0 for each bonus that is active
};
struct Packet_C2S_DrawFestivalGift {
    static constexpr uint32_t cmdId = C_2_S_DRAW_FESTIVAL_GIFT;
};
struct Packet_S2C_DrawFestivalGift {
    uint8_t result{};  // 0 if the player has got a gift
    uint8_t kind{};
    uint32_t amount{};
};

}  // namespace Protocol
