// Elite maps, which the player attacks to win cards. He can exchange a card for rewards.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_EliteInstanceInfo {
    uint32_t eliteId{};
    int32_t attackLeft{};
    uint32_t thirdValue{};
    uint32_t unlocked{};
};
struct Packet_C2S_EliteInstanceInfo {
    static constexpr uint32_t cmdId = C_2_S_ELITE_INSTANCE_INFO;
    uint32_t eliteId{};
};

struct EliteReward {
    int32_t type{}, amount{}, id{};  // only materials have an id
};

struct Packet_C2S_EliteInstanceAutoAttack {
    static constexpr uint32_t cmdId = C_2_S_ELITE_INSTANCE_AUTO_ATTACK;
    uint32_t eliteId{};
};
struct Packet_S2C_EliteInstanceAutoAttack {
    uint32_t firstValue{};
    int32_t gainValue{};
    List<EliteReward, int32_t> rewards;
};

struct Packet_C2S_EliteInstanceCardInfo {
    static constexpr uint32_t cmdId = C_2_S_ELITE_INSTANCE_CARD_INFO;
};
struct Packet_S2C_EliteCardsInfo {
    uint32_t firstValue{};
    std::string cardInfo;  // pairs of a map and its number of cards: "1,3;2,0;5,12"
};
struct Packet_C2S_EliteCardBuy {
    static constexpr uint32_t cmdId = C_2_S_ELITE_CARD_BUY;
    uint32_t eliteId{}, count{};
};
struct Packet_C2S_EliteCardUse {
    static constexpr uint32_t cmdId = C_2_S_ELITE_CARD_USE;
    uint32_t eliteId{};
};
struct Packet_S2C_EliteCardUse {
    uint32_t firstValue{};
    List<EliteReward, int32_t> rewards;
};

}  // namespace Protocol
