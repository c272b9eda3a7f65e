// Month cards, gifts for VIP levels and rewards for first recharges. Also the request that renames the player.
#pragma once
#include "net/Message.h"

namespace Protocol {

// There are two types of month cards, 1 and 2.
struct Packet_S2C_MonthCardInfo {
    uint32_t drawState1{}, drawState2{};  // 1 if the player has claimed today's reward
    int32_t endTime1{}, endTime2{};       // server time in seconds; 0 or less if the player has never bought the card
};
struct Packet_C2S_MonthCardDrawReward {
    static constexpr uint32_t cmdId = C_2_S_MONTH_CARD_DRAW_REWARD;
    uint32_t cardType{};
};
struct Packet_S2C_MonthCardDrawReward {
    uint32_t cardType{};  // 1 or 2 if the player has got the reward; other values are a refusal
};

struct Packet_C2S_BuyVipRewardGift {
    static constexpr uint32_t cmdId = C_2_S_BUY_VIP_REWARD_GIFT;
    uint32_t vipLevel{};
};
struct Packet_S2C_BuyVipRewardGift {
    uint32_t bought{};  // one bit for each VIP level whose gift the player has bought
};

// Claims the reward for the first recharge, or the next reward of the event `SuperFirstRecharge`.
struct Packet_C2S_OnlineRewardFirstPay {
    static constexpr uint32_t cmdId = C_2_S_ONLINE_REWARD_FIRST_PAY;
};

struct Packet_C2S_ModifyAccountName {
    static constexpr uint32_t cmdId = C_2_S_MODIFY_ACCOUNT_NAME;
    Text<36> name;
};

}  // namespace Protocol
