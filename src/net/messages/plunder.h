// The plunder across servers, and the plunder war between two countries.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

// The server can split a list into several messages. `piece` is `FirstPlunderPiece` in the first one, and
// `LastPlunderPiece` in the last one. A list that fits into one message has `LastPlunderPiece`.
constexpr uint8_t FirstPlunderPiece = 1, LastPlunderPiece = 255;
constexpr uint8_t NoPlunderChannel = 255;

// Identifies a player by his id and his server.
struct PlunderWarId {
    uint64_t accid{};
    Text<48> serverId;
    bool operator==(const PlunderWarId&) const = default;
};
struct PlunderWarPlayer {
    uint8_t side{};
    uint16_t unknown2{};
    uint64_t accid{};
    uint16_t unknown4{};
    Text<36> name;
    Text<48> serverId;
};
struct PlunderWarWaitPlayer {
    uint8_t side{}, channel{}, robot{};
    PlunderWarId who;
};
struct PlunderWarMovePlayer {
    uint8_t position{}, side{}, robot{}, channel{};
    uint8_t leftTimes{};    // seconds for which the player is still stunned
    uint32_t skillState{};  // 3 while a skill strengthens the player
    PlunderWarId who;
};
struct PlunderWarBattleRes {
    uint8_t winnerSide{}, channel{};
    uint64_t battleId{};
    PlunderWarId winner, loser;
};
struct PlunderWarPlunderRes {
    uint8_t noticeValue{};
    uint8_t side{}, point{};  // the plunderer's side, and the resource point of the other side that he has plundered
    PlunderWarId who;
};
struct PlunderWarEndPlayer {
    uint8_t channel{}, side{}, robot{};
    PlunderWarId who;
};
struct PlunderWarRank {
    uint8_t rank{}, country{};
    int32_t credit{};
    Text<36> name;
};
struct PlunderWarPlunderHistory {
    std::array<uint8_t, 4> unknown1{};
    PlunderWarId who;
};
struct PlunderWarBattleHistory {
    uint8_t order{}, unknown2{}, unknown3{};
    PlunderWarId winner, loser;
    uint64_t battleId{};
};
struct PlunderWarBattleRankInfo {
    int32_t value{}, tieKey{};
    PlunderWarId who;
};
struct PlunderWarFrozenPlayer {
    uint8_t unknown1{}, unknown2{};
    PlunderWarId who;
};
static_assert(wireSize<PlunderWarPlayer> == 101 && wireSize<PlunderWarWaitPlayer> == 61 &&
              wireSize<PlunderWarMovePlayer> == 67 && wireSize<PlunderWarBattleRes> == 126 &&
              wireSize<PlunderWarPlunderRes> == 61 && wireSize<PlunderWarEndPlayer> == 61 &&
              wireSize<PlunderWarRank> == 44 && wireSize<PlunderWarPlunderHistory> == 62 &&
              wireSize<PlunderWarBattleHistory> == 127 && wireSize<PlunderWarBattleRankInfo> == 66);

struct Packet_C2S_CrossServerPlunderWarReEnter {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_RE_ENTER;
};
struct Packet_C2S_CrossServerPlunderWarApplyBattle {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_APPLY_BATTLE;
    uint8_t apply{}, battleType{};
};
struct Packet_S2C_CrossServerPlunderWarApplyRes {
    uint32_t unknown1{};
    uint8_t unknown2{}, result{}, unknown4{};  // `result` is 1 for success, also in the next three answers
};
struct Packet_S2C_CrossServerPlunderWarCancelApply {
    uint32_t unknown1{};
    uint8_t result{};
};
struct Packet_C2S_CrossServerPlunderWarJoinBattle {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE;
    uint8_t channel{};
};
struct Packet_S2C_CrossServerPlunderWarJoinBattle {
    uint8_t result{};
};
struct Packet_C2S_CrossServerPlunderWarReleaseSkill {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL;
    uint32_t skillId{};
    uint8_t channel{NoPlunderChannel}, targetChannel{NoPlunderChannel};
};
struct Packet_S2C_CrossServerPlunderWarReleaseSkill {
    uint8_t result{};
    uint32_t skillId{};
    uint8_t unknown3{}, unknown4{};
    int32_t fury{};
};
struct Packet_S2C_CrossServerPlunderWarSendAllPlayer {
    uint8_t piece{};
    uint32_t battleId{};
    List<PlunderWarPlayer, int16_t> rows;
};
struct Packet_S2C_CrossServerPlunderWarSendWaitList {
    uint8_t piece{};
    List<PlunderWarWaitPlayer, int16_t> rows;
};
struct Packet_S2C_CrossServerPlunderWarSendMoveList {
    uint8_t piece{};
    List<PlunderWarMovePlayer, int16_t> rows;
};
struct Packet_S2C_CrossServerPlunderWarPlunderRes {
    uint8_t piece{};
    List<PlunderWarPlunderRes, int16_t> rows;
};
struct Packet_C2S_CrossServerPlunderWarLoadBattleRank {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK;
    uint8_t rankType{};
};
struct Packet_S2C_CrossServerPlunderWarLoadBattleRank {
    uint8_t piece{}, rankType{};
    List<PlunderWarBattleRankInfo, int16_t> rows;
};
struct Packet_S2C_CrossServerPlunderWarBattleRes {
    uint8_t unknown1{};
    List<PlunderWarBattleRes, int16_t> rows;
};
struct Packet_S2C_CrossServerPlunderWarReachEndPlayers {
    List<PlunderWarEndPlayer, int16_t> rows;
};
struct Packet_S2C_CrossServerPlunderWarResourceAttention {
    uint8_t unknown1{}, unknown2{};
};
struct Packet_S2C_CrossServerPlunderWarFightResult {
    uint8_t alliance{}, winSide{};
    int32_t credit{}, integral{}, integralRank{}, insignia{}, insigniaRank{}, soul{};
};
struct Packet_C2S_CrossServerPlunderWarChangeReward {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD;
    uint8_t changeType{};
    uint32_t battleId{};
};
struct Packet_S2C_CrossServerPlunderWarChangeReward {
    double newRate{};
    int32_t creditGain{}, integralGain{}, soulGain{};
};
struct Packet_C2S_CrossServerPlunderWarLoadChallengeNum {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM;
};
struct Packet_S2C_CrossServerPlunderWarLoadChallengeNum {
    int16_t seniorNum{}, principalNum{};
};
struct Packet_S2C_CrossServerPlunderWarLoadWarHistory {
    struct Triple {
        uint8_t unknown1{}, unknown2{}, unknown3{};
    };
    List<Triple, int16_t, 15> unknown1;
    List<PlunderWarPlunderHistory, int16_t, 15> plunders;
    List<PlunderWarBattleHistory, int16_t, 15> battles;
};
struct Packet_C2S_CrossServerPlunderWarWeekCreditRank {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_WEEK_CREDIT_RANK;
};
struct Packet_S2C_CrossServerPlunderWarLoadWeekCreditRank {
    int32_t myRank{}, myCredit{};  // `myRank` is 0 if the player has no rank
    List<PlunderWarRank, int16_t> rows;
};
struct Packet_S2C_CrossServerPlunderWarNewJoinPlayer {
    uint8_t robot{}, side{}, channel{};
    PlunderWarId who;
};
struct Packet_S2C_CrossServerPlunderWarLoadPlunderTimes {
    uint32_t times{};
};
struct Packet_S2C_CrossServerPlunderWarSynCredit {
    int32_t hanRes{}, hanStreakNum{}, panRes{}, panStreakNum{}, streakNum{}, integral{};
    uint32_t colddownTimestamp{};
    int32_t fury{};
};
struct Packet_S2C_CrossServerPlunderWarSendSkillPlayer {
    uint8_t side{}, channel{};
    uint32_t unknown3{};
    PlunderWarId who;
};
struct Packet_S2C_CrossServerPlunderWarUpdateName {
    uint64_t accid{};
    Text<36> name;
    Text<48> serverId;
};
struct Packet_S2C_CrossServerPlunderWarResUpdate {
    std::array<uint32_t, 2> masks{};  // for each side, one bit for each resource point that is full again
};
struct Packet_S2C_CrossServerPlunderWarResState {
    struct Point {
        uint32_t state{}, endTime{};  // `state` is 0 while the resource point recovers
    };
    struct Pair {
        std::array<Point, 2> sides;
    };
    std::array<Pair, 5> points;
};
struct Packet_S2C_CrossServerPlunderWarFrozenPlayer {
    std::array<uint8_t, 5> unknown1{};
    List<PlunderWarFrozenPlayer, int16_t> rows;
};
struct Packet_C2S_CrossServerPlunderWarTakeReward {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_TAKE_REWARD;
};
struct Packet_S2C_CrossServerPlunderWarSendWeekReward {
    uint32_t reward{};  // 0 for none
};
struct Packet_S2C_CrossServerPlunderWarStatus {
    enum : uint8_t { Fighting, SignUp, SignedUp, Closed, Unknown = 255 };
    uint8_t status{Unknown};
    CoolDown signupLeft, nextSignupLeft;
};
struct Packet_S2C_CrossServerPlunderWarGetServerTimer {
    uint32_t serverTime{}, endTime{};  // in the server's time
};

// Wars between countries

struct Packet_C2S_JoinPlunderWar {
    static constexpr uint32_t cmdId = C_2_S_JOIN_PLUNDER_WAR;
    uint8_t sponsorCountryId{}, channelIndex{};
};
struct Packet_S2C_JoinPlunderWar {
    uint8_t sponsorCountryId{}, ret{};  // `ret` is 0 for success
};
struct Packet_S2C_LoadPlunderWarInfo {
    struct ChannelInfo {
        uint8_t atkFront{255}, defFront{10};  // slot of each side's foremost player; 255 and 10 mean that there is none
        std::array<Text<36>, 10> playerNames;
    };
    uint8_t sponsorCountryId{}, enemyCountryId{};
    std::array<ChannelInfo, 5> channels;
};
static_assert(wireSize<Packet_S2C_LoadPlunderWarInfo> == 1912);
struct Packet_S2C_PlunderWarBattle {
    uint8_t sponsorCountryId{}, channelIndex{};
    uint8_t isAtkWin{};  // 0 if the attacker has won, despite the name
    Text<36> atkName, defName;
    uint64_t reportId{};
};
struct Packet_S2C_PlunderWarRes {
    uint8_t sponsorCountryId{}, channelIndex{};
    uint8_t isAtk{};  // the log of plunders shows `playerName` only if this is 0
    Text<36> playerName;
    uint32_t plunderResVal{};
};
struct Packet_S2C_PlunderWarResult {
    uint8_t sponsorCountryId{}, isWin{};  // 0 for a victory, despite the name `isWin`
    int32_t plunderResVal{}, atkEnemyCount{}, gainSoul{}, gainFear{}, gainRes{};
};
struct Packet_S2C_DeleteWarPlayer {
    uint32_t cdTime{};
};
struct Packet_S2C_UpdatePlunderWarIntegal {
    uint8_t sponsorCountryId{}, countryId{};
    int32_t integal{}, resourceVal{};
};
struct Packet_S2C_PlunderWarEnd {
    uint8_t sponsorCountryId{};
};

}  // namespace Protocol
