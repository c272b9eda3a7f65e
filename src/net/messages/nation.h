// The player's country, its offices and its wars. Also the player's vassals and his lord.
#pragma once
#include "net/messages/character.h"

namespace Protocol {

struct SuperMember {
    uint64_t accountId{};
    Text<36> name;
    int32_t officer{};  // the member's post; 0 if he has none
    uint8_t isOnline{};
};
static_assert(wireSize<SuperMember> == 51);

struct Packet_S2C_KingLargess {
    uint32_t amount{};
    uint8_t season{};
};

// The player's vassals and his lord

struct FollowerInfo {
    uint64_t id{};
    Text<36> name;
    uint32_t level{}, worldId{}, page{};
};
struct Packet_C2S_LoadFollowerInfoById {
    static constexpr uint32_t cmdId = C_2_S_LOAD_FOLLOWER_INFO_BY_ID;
};
struct Packet_S2C_LoadFollowerInfoById {
    uint32_t reward{};  // silver that the player can collect from his vassals
    List<FollowerInfo, uint32_t> vassals;
};
struct Packet_C2S_GiveUpFollower {
    static constexpr uint32_t cmdId = C_2_S_GIVE_UP_FOLLOWER;
    uint64_t vassalId{};
};
struct Packet_C2S_SubCityRewardDraw {
    static constexpr uint32_t cmdId = C_2_S_SUB_CITY_REWARD_DRAW;
};
struct Packet_S2C_SubCityRewardDraw {
    uint32_t amount{}, left{};
};
// The lord whose vassal the player is.
struct Packet_S2C_MajestyInfo {
    int64_t id{};
    Text<36> name;
    uint32_t level{}, tribute{}, prestige{};  // `tribute` is in steps of 5 %
    std::array<uint32_t, 2> progress{}, drawsLeft{};
    uint32_t worldId{}, page{};
};
struct Packet_C2S_MajestyRewardDraw {
    static constexpr uint32_t cmdId = C_2_S_MAJESTY_REWARD_DRAW;
    uint32_t index{};
};
struct Packet_S2C_MajestyRewardDraw {
    uint32_t index{}, amount{}, drawsLeft{};
};

// Ranks, which depend on prestige

struct Packet_C2S_LoadOfficialPosition {
    static constexpr uint32_t cmdId = C_2_S_LOAD_OFFICIALPOSITION;
};
struct Packet_S2C_LoadOfficialPosition {
    uint8_t isDrawn{};
    uint32_t unknown1{};
};
struct Packet_C2S_DrawSalary {
    static constexpr uint32_t cmdId = C_2_S_DRAW_SALARY;
};
struct Packet_S2C_GesteToPrestige {
    uint32_t unknown1{}, coolDown{};
};

// Politics

struct Packet_C2S_LargessPlayers {
    static constexpr uint32_t cmdId = C_2_S_LARGESS_PLAYERS;
};
struct Packet_C2S_InjectFunds {
    static constexpr uint32_t cmdId = C_2_S_INJECT_FUNDS;
};
// The reply to Packet_C2S_LargessPlayers and to Packet_C2S_InjectFunds.
struct TreasuryChange {
    uint8_t result{};  // 0 for success
    uint32_t value{};  // what the treasury holds now
};
struct Packet_C2S_OfficerIssueOrder {
    static constexpr uint32_t cmdId = C_2_S_OFFICER_ISSUE_ORDER;
    uint8_t order{};  // 1 for an order about politics, 2 for one about war
};
struct Packet_C2S_LoadTreasury {
    static constexpr uint32_t cmdId = C_2_S_LOAD_TREASURY;
};
struct Packet_S2C_LoadTreasury {
    uint8_t isCanLargess{};
    uint32_t value{};  // 1000 if the treasury is full
    std::array<uint32_t, 4> rewards{};
};
struct Packet_C2S_LoadAffairs {
    static constexpr uint32_t cmdId = C_2_S_LOAD_AFFAIRS;
};
struct Packet_S2C_LoadAffairs {
    static constexpr int Bias = 10000;  // the server adds this to each value
    uint8_t marked{};
    std::array<double, 4> values{};
};
struct Packet_C2S_ContributeAffairs {
    static constexpr uint32_t cmdId = C_2_S_CONTRIBUTE_AFFAIRS;
    uint8_t affair{};
    uint32_t silver{};
};
struct Packet_S2C_ContributeAffairs {
    uint8_t result{}, affair{};
    uint32_t value{}, feat{};
};
struct OfficerInfo {
    Text<36> name;
    int32_t officer{}, feat{}, rank{};
};
struct Packet_C2S_LoadKingOfficerInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_KING_OFFICER_INFO;
};
struct Packet_S2C_LoadKingOfficerInfoBegin {
    int32_t feat{}, rank{};
    uint8_t isDrawn{};
};
using Packet_S2C_LoadKingOfficerInfo = Block<OfficerInfo, 1900>;
struct Packet_C2S_GetSalary {
    static constexpr uint32_t cmdId = C_2_S_GET_SALARY;
};

// Wars

struct Packet_C2S_LoadMilitary {
    static constexpr uint32_t cmdId = C_2_S_LOAD_MILITARY;
};
struct Packet_S2C_LoadMilitaryBegin {
    uint8_t country{};
    // Two enemy countries with 16 bits each. The upper byte of the 16 bits is the country. The lower byte isn't 0 if a
    // war against this country yields only half the loot.
    uint32_t enemies{};
};
using Packet_S2C_LoadMilitary = Block<SuperMember, 1800>;
struct Packet_C2S_JoinSuperMember {
    static constexpr uint32_t cmdId = C_2_S_JOIN_SUPER_MEMBER;
};
struct Packet_C2S_LeaveSuperMember {
    static constexpr uint32_t cmdId = C_2_S_LEAVE_SUPER_MEMBER;
};
struct Packet_S2C_LeaveSuperMember {
    uint8_t result{};
    CoolDown rejoin;
};
struct Packet_C2S_FireSuperMember {
    static constexpr uint32_t cmdId = C_2_S_FIRE_SUPER_MEMBER;
    uint64_t accountId{};
};
struct Packet_S2C_FireSuperMember {
    uint8_t result{}, unknown1{};
    uint64_t accountId{};
    CoolDown rejoin;
};
struct Packet_C2S_StartPlunderWar {
    static constexpr uint32_t cmdId = C_2_S_PLUNDER_WAR_START;
    uint8_t target{};
    uint32_t startChoice{};
};
struct Packet_S2C_PlunderWarStartRet {
    uint8_t result{};
    CoolDown wait;
};
struct Packet_C2S_OpenWarWindow {
    static constexpr uint32_t cmdId = C_2_S_OPEN_WAR_WINDOW;
    uint8_t sponsor{};
};
struct Packet_C2S_CloseWarWindow {
    static constexpr uint32_t cmdId = C_2_S_CLOSE_WAR_WINDOW;
    uint8_t sponsor{};
};
struct Packet_S2C_OpenWarWindow {
    uint8_t sponsorCountryId{}, ret{}, isInWar{};
    uint32_t sponsorIntegal{}, enemyIntegal{}, atkCount{}, resourceVal{};
};
struct Packet_C2S_RequestMutiBattleAdd {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_MUTI_BATTLE_ADD;
    uint32_t battleId{};
};

// Choosing a country
struct Packet_C2S_SelectCountry {
    static constexpr uint32_t cmdId = C_2_S_SELECT_COUNTRY;
    uint8_t country{};  // 0 if the server may choose
};
struct Packet_S2C_SelectCountryRes {
    uint8_t result{};
    uint8_t country{};
};
static_assert(wireSize<Packet_S2C_SelectCountryRes> == 2);

// The king's gifts to his country, and the country's offices
struct Packet_C2S_DrawLargessReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_LARGESS_REWARD;
};
struct Packet_S2C_LargessBenifit {
    std::array<int32_t, 4> amounts{};
};
struct Packet_C2S_LoadMainInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_MAIN_INFO;
};
struct Packet_S2C_LoadMainInfo {
    enum Standing : uint8_t { May, LacksLevel, LacksKing, HoldsNoOffice };
    struct Officer {
        Text<36> name;
        uint32_t officer{};
        uint8_t hasRights{};  // 1 if the officer has already used the power of his post
    };
    uint8_t standing{};
    uint32_t officer{};
    List<Officer, uint8_t> officers;
};

}  // namespace Protocol
