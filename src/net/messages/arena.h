// The arena, on the player's own server and across servers.
#pragma once
#include "net/ReportHost.h"

namespace Protocol {

struct AthleticsPlayer {  // identifies a player across servers
    Text<48> serverId;
    Text<36> name;
};
struct AthleticsPlayerInfo {
    AthleticsPlayer player;
    uint32_t statA{};  // fight force
    uint32_t rank{};
    uint16_t headKind{};  // 3 to 5: `headId` is a lord's portrait; otherwise it is a general
    int16_t headId{};
    uint8_t country{};  // 1 to 3, or 0 for no country
    int16_t statB{};    // level
};
struct AthleticsBattleInfo {
    uint32_t battleTime{};
    int16_t duelValue{};
    int32_t rankChange{};
    uint8_t isAttacker{};
    uint8_t result{};  // 1 if the player has won, 0 if he has lost
    // Duel of the two generals: 3 if the attacker's general has won, 4 if he has lost, 5 if there was no duel.
    uint8_t duelCode{};
    uint8_t hasDuel{};        // 0 if there was no duel, whatever `duelCode` is
    uint64_t duelReportId{};  // report of the duel, which comes before the battle
    uint64_t battleReportId{};
    AthleticsPlayer opponent;
};
struct AthleticsBattleResult {
    uint64_t battleReportId{}, duelReportId{};
    uint32_t result{};  // for the first player: 1 has won, 2 has lost, 3 has given up
    int32_t battleTime{};
    Text<36> name1;
    Text<48> serverId1;
    Text<36> name2;
    Text<48> serverId2;
};
static_assert(wireSize<AthleticsPlayerInfo> == 103 && wireSize<AthleticsBattleInfo> == 118);

// Requests. `CrossServer` raises their ids by 30 for the arena across servers.
template <class Request>
struct CrossServer : Request {
    static constexpr uint32_t cmdId = Request::cmdId + 30;
    constexpr void walk(auto& io) { io(static_cast<Request&>(*this)); }
};

struct Packet_C2S_EnterAthletics {
    static constexpr uint32_t cmdId = C_2_S_ENTER_ATHLETICS;
};
struct Packet_C2S_LoadAthleticsRank {
    static constexpr uint32_t cmdId = C_2_S_LOAD_ATHLETICS_RANK;
    uint16_t blockNumber{};  // page of the ranking, from 1; a page has up to ten players
};
struct Packet_C2S_AthleticsChangePlayer {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_CHANGE_PLAYER;
};
struct Packet_C2S_AthleticsChallengePlayer {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_CHALLENGE_PLAYER;
    AthleticsPlayer player;
};
struct Packet_C2S_AthleticsBuyTimes {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_BUY_TIMES;
};
struct Packet_C2S_AthleticsCoolDown {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_COOL_DOWN;
};
struct Packet_C2S_AthleticsSave {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_SAVE;
    uint32_t generalId{};
};
struct Packet_C2S_AthleticsDrawReward {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_DRAW_REWARD;
};
struct Packet_C2S_AthleticsLoadRankPlayerInfo {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_LOAD_RANK_PLAYER_INFO;
    AthleticsPlayer player;
};
struct Packet_C2S_AthleticsGetServerTime {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_GET_SERVER_TIME;
};
struct Packet_C2S_AthleticsViewReward {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_VIEW_REWARD;
};
struct Packet_C2S_AthleticsGetConfig {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_GET_CONFIG;
};
using Packet_C2S_EnterCrossServerAthletics = CrossServer<Packet_C2S_EnterAthletics>;
using Packet_C2S_LoadCrossServerAthleticsRank = CrossServer<Packet_C2S_LoadAthleticsRank>;
using Packet_C2S_CrossServerAthleticsChangePlayer = CrossServer<Packet_C2S_AthleticsChangePlayer>;
using Packet_C2S_CrossServerAthleticsChallengePlayer = CrossServer<Packet_C2S_AthleticsChallengePlayer>;
using Packet_C2S_CrossServerAthleticsBuyTimes = CrossServer<Packet_C2S_AthleticsBuyTimes>;
using Packet_C2S_CrossServerAthleticsCoolDown = CrossServer<Packet_C2S_AthleticsCoolDown>;
using Packet_C2S_CrossServerAthleticsSave = CrossServer<Packet_C2S_AthleticsSave>;
using Packet_C2S_CrossServerAthleticsDrawReward = CrossServer<Packet_C2S_AthleticsDrawReward>;
using Packet_C2S_CrossServerAthleticsLoadRankPlayerInfo = CrossServer<Packet_C2S_AthleticsLoadRankPlayerInfo>;
using Packet_C2S_CrossServerAthleticsGetServerTime = CrossServer<Packet_C2S_AthleticsGetServerTime>;
using Packet_C2S_CrossServerAthleticsViewReward = CrossServer<Packet_C2S_AthleticsViewReward>;
using Packet_C2S_CrossServerAthleticsGetConfig = CrossServer<Packet_C2S_AthleticsGetConfig>;

// Both arenas share the following requests, so these have no `CrossServer` variant.
struct Packet_C2S_AthleticsExchangeItem {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_EXCHANGE_ITEM;
    uint32_t ident{};
};
struct Packet_C2S_AthleticsGetIntegral {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_GET_INTEGRAL;
};
struct Packet_C2S_AthleticsGetExchangedGeneral {
    static constexpr uint32_t cmdId = C_2_S_ATHLETICS_GET_EXCHANGED_GENERAL;
};

// Replies
struct Packet_S2C_LoadAthleticsInfo {
    // `boughtTimes` is how many battles the player has bought today, `usedTimes` how many of his five battles are used.
    // Buying battles lowers `usedTimes`.
    int16_t boughtTimes{}, usedTimes{};
    uint32_t rank{};
    uint32_t coolDownEnd{};
    int32_t points{};
    int32_t defenceGeneralId{};
    int32_t powerBonus{};
    List<AthleticsPlayerInfo, int16_t, 3> players;
    List<AthleticsBattleInfo, int16_t> battles;
};
struct Packet_S2C_LoadAthleticsRank {
    uint32_t unused{};
    int16_t blockCount{}, thisBlock{};
    List<AthleticsPlayerInfo, int16_t> players;
};
struct Packet_S2C_AthleticsChangePlayer {
    List<AthleticsPlayerInfo, int16_t, 3> players;
};
struct Packet_S2C_AthleticsChallengePlayer {
    uint8_t usedTimes{}, failureKind{};
    uint32_t unused{};
};
struct Packet_S2C_AthleticsBuyTimes {
    uint8_t usedTimes{};
    uint32_t coolDownEnd{};
};
struct Packet_S2C_AthleticsCoolDown {
    uint32_t coolDownEnd{};
};
struct Packet_S2C_AthleticsBattleData {
    uint32_t unused{};
    AthleticsBattleInfo battle;
};
struct Packet_S2C_AthleticsSave {
    int32_t generalId{};
};
struct Packet_S2C_DrawReward {
    uint8_t result{};  // 0 if the player has got no reward
};
struct Packet_S2C_LoadAthleticsRankPlayerInfo {
    struct Place {
        uint8_t position{};  // place in the formation, 1 to 9
        uint32_t generalId{};
    };
    Text<30> caption;
    AthleticsPlayer player;
    uint32_t rank{};
    uint32_t generalId{}, formationId{};  // the general and the formation that defend the player's rank
    uint32_t statA{};
    int16_t statB{};
    int16_t unused{};
    List<Place, uint8_t, 5> slots;
};
struct Packet_S2C_AthleticsGetServerTime {
    uint32_t time{};
};
struct Packet_S2C_AthleticsExchangeItem {
    int32_t remainingPoints{};
};
struct Packet_S2C_AthleticsViewReward {
    // `CCAthleticsDialog::readRewards` explains this format.
    Text<1000> rewards;
};
struct Packet_S2C_AthleticsSelfRank {
    uint32_t rank{};
};
struct Packet_S2C_GetAthleticsConfig {
    Text<1000> config;  // JSON
};
struct Packet_S2C_GetAthleticsFightGeneral {
    uint32_t generalId{};
};
struct Packet_S2C_AthleticsStatus {
    uint8_t kind{};  // 1 for the arena of the player's own server
    uint8_t flag{};  // 0 while the arena is open
    ReportHost address;
};
struct Packet_S2C_AthleticsGetIntegral {
    int32_t points{};
    int32_t exchangeCount{};
};
struct Packet_S2C_AthleticsGetExchangedGeneral {
    List<uint32_t, int16_t, 500> generalIds;
};
struct Packet_S2C_AthleticsBattleResult {
    AthleticsBattleResult result;
};
struct Packet_S2C_AthleticsBattleSaveList {
    List<AthleticsBattleResult, int16_t> battles;
};

}  // namespace Protocol
