// What recharges bring: month cards, the gifts of the VIP levels, the rewards of the first recharge, a new name.
#pragma once
#include "net/Message.h"

constexpr uint32_t C_2_S_MODIFY_ACCOUNT_NAME = 83;
constexpr uint32_t C_2_S_MONTH_CARD_DRAW_REWARD = 94;
constexpr uint32_t C_2_S_BUY_VIP_REWARD_GIFT = 546;
constexpr uint32_t S_2_C_BUY_VIP_REWARD_GIFT = 2672;

namespace Protocol {

// The card types are 1 and 2.
struct Packet_S2C_MonthCardInfo {
    uint32_t drawState1{}, drawState2{};  // 1 where today's rewards have been taken
    int32_t endTime1{}, endTime2{};       // on the server's clock; not positive where it was never bought
};
struct Packet_C2S_MonthCardDrawReward {
    static constexpr uint32_t cmdId = C_2_S_MONTH_CARD_DRAW_REWARD;
    uint32_t cardType{};
};
struct Packet_S2C_MonthCardDrawReward {
    uint32_t cardType{};  // any other is no grant
};

struct Packet_C2S_BuyVipRewardGift {
    static constexpr uint32_t cmdId = C_2_S_BUY_VIP_REWARD_GIFT;
    uint32_t vipLevel{};
};
struct Packet_S2C_BuyVipRewardGift {
    uint32_t bought{};  // a bit for each level
};

// For the first recharge, and for the next level of the great one.
struct Packet_C2S_OnlineRewardFirstPay {
    static constexpr uint32_t cmdId = C_2_S_ONLINE_REWARD_FIRST_PAY;
};

struct Packet_C2S_ModifyAccountName {
    static constexpr uint32_t cmdId = C_2_S_MODIFY_ACCOUNT_NAME;
    Text<36> name;
};

}  // namespace Protocol
