// The ancient city, which the player explores by hand or automatically.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct PassCityInfo {
    uint32_t cityId{};
    uint8_t stage{};        // the highest stage that the player has cleared
    uint8_t firstReward{};  // 1 if the player can claim the reward for clearing this city
};
static_assert(wireSize<PassCityInfo> == 6);
struct Packet_S2C_EnterAncientCity {
    uint32_t used{}, bought{};  // how often the player has entered today, and how many more entries he has bought
    List<PassCityInfo, int16_t> cities;
};

struct Packet_C2S_AncientCityEnter {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_ENTER;
};
struct Packet_C2S_AncientCityBuyTimes {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_BUY_TIMES;
};
struct Packet_S2C_AncientCityBuyTimes {
    uint32_t bought{};
};
struct Packet_C2S_GetFirstPassReward {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_GET_FIRST_PASS_REWARD;
    uint32_t cityId{};
};
struct Packet_S2C_GetFirstPassReward {
    uint32_t cityId{};
};

// One run through a city

struct Packet_C2S_AncientCitySweep {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_SWEEP;
    uint32_t cityId{};
};
struct Packet_C2S_EnterAncientCityScene {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_ENTER_SCENE;
    uint16_t cityId{};
    uint8_t stage{}, isPaid{};
};
struct Packet_S2C_EnterAncientCityScene {
    uint16_t detours{};
    uint8_t stage{};
};
struct Packet_C2S_AncientCityMove {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_MOVE;
    uint8_t hasSecretRoom{};
};
struct Packet_C2S_AncientCityQuitScene {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_QUIT_SCENE;
};
struct Packet_S2C_AncientCityMeetNpc {
    uint8_t army{};  // index among the enemy armies of the stage
};
struct Packet_C2S_AncientCityDetour {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_DETOUR;
};
struct Packet_C2S_AncientCityAttack {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_ATTACK;
};
struct Packet_C2S_AncientCityEscape {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_ESCAPE;
};
struct Packet_C2S_AncientCityFindReward {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_FIND_REWARD;
};
struct Packet_C2S_AncientCityInspire {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_INSPIRE;
};
struct Packet_S2C_AncientCityInspire {
    uint8_t result{}, kind{}, level{};  // `result` is 1 for a success; then the bonus `kind` has the new `level`
};
struct Packet_S2C_AncientCityMeetPlayer {
    Text<36> name;
    int16_t level{};
    uint32_t force{}, generalId{};
};
struct Packet_C2S_AncientCityChallenge {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_CHALLENGE;
    uint8_t fights{};
};
struct Packet_S2C_AncientCityBattleRes {
    enum Opponent { Garrison, Player };
    uint8_t opponent{}, outcome{};  // `outcome` is 1 for a victory
};
struct Packet_S2C_GetLoseJade {
    uint16_t rewardId{};
};
struct Packet_S2C_AncientCityMeetSecretRoom {
    uint8_t state{};  // 1 if the player has found a secret room
};
struct Packet_C2S_AncientCityRepairSecretRoom {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_REPAIR_SECRET_ROOM;
};
struct Packet_C2S_AncientCityExchange {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_EXCHANGE;
    uint32_t goods{}, amount{};  // `goods` is the place in the merchant's list, from 1
};
struct Packet_S2C_AncientCityExchange {
    uint32_t goods{}, unknown4{};
};
struct Packet_C2S_AncientCityGoldMerchantBuyAll {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_GOLD_MERCHANT_BUY_ALL;
};

// Rewards of a run

struct AncientCityReward {
    uint16_t id{};
    uint32_t unknown2{}, count{};
};
struct Packet_S2C_AncientCityMeetTreasure {
    List<AncientCityReward, int16_t> rewards;  // the rewards of this run until now
};
struct Packet_C2S_AncientCityChangeReward {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_CHANGE_REWARD;
    uint8_t isCheap{};
};
struct Packet_S2C_AncientCityChangeReward {
    uint32_t rate{};
};
struct Packet_C2S_AncientCityGetReward {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_GET_REWARD;
    uint8_t isDoubled{};
};
struct Packet_S2C_AncientCityGetReward {
    enum Source { Spoils = 3, Chest };
    uint8_t source{};
    List<AncientCityReward, int16_t> rewards;
};

struct Packet_C2S_Show_jades_num {
    static constexpr uint32_t cmdId = C_2_S_SHOW_JADES_NUM;
};

}  // namespace Protocol
