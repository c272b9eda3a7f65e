// The battle of teams across servers. Its messages call a team a corps.
#pragma once
#include "net/Message.h"

namespace Protocol {

// The server can send a list in several parts. True if the last part has arrived.
template <class Part>
bool isComplete(const std::vector<Part>& parts) {
    return !parts.empty() && parts.back().endMark == -1;
}

// The lobby

struct CorpsInfo {
    static constexpr int MostMembers = 30;
    uint64_t uid{};
    int32_t teamId{};
    Text<36> leaderName;
    Text<48> serverName;
    Text<30> serverId;
    int32_t needLevel{}, needPower{};  // level and fight force that new members need
    int32_t power{}, country{}, memberCount{}, score{}, rank{};
};
struct CorpsMatchInfo {
    uint64_t reportId{};  // 0 if the teams haven't fought
    int32_t matchIndex{}, unknown0{}, beginTime{};
    int32_t winner{}, firstTeam{}, secondTeam{};  // ids of teams; 0 if there is no winner yet, or no opponent
    Text<36> firstLeader;
    Text<48> firstServer;
    Text<36> secondLeader;
    Text<48> secondServer;
};
enum CorpsBattleState : int32_t { CorpsSignUp = 1, CorpsLastHour, CorpsMatches, CorpsBattleOver };

struct Packet_C2S_CrossServerAllCorpsInfo {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_ALL_CORPS_INFO;
};
struct Packet_S2C_CrossServerAllCorpsInfo {
    int32_t endMark{};
    List<CorpsInfo, int32_t> teams;
};
struct Packet_S2C_CrossServerCorpsPlayerState {
    int32_t teamId{};  // 0 if the player has no team
    int32_t state{};   // a CorpsBattleState
};
struct Packet_S2C_CrossServerCorpsBattleDownTime {
    int32_t state{}, remainSeconds{};
};
struct Packet_S2C_CrossServerCorpsInfo {
    CorpsInfo team;
};
struct Packet_C2S_CrossServerCorpsOther {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_OTHER;
    uint8_t ownCountryOnly{};
    int32_t firstIndex{};  // index of the first team on the requested page, from 0
};
struct Packet_S2C_CrossServerCorpsOther {
    uint8_t flag{};
    int32_t firstIndex{}, totalCount{};
    List<CorpsInfo, int32_t> teams;
};
struct Packet_S2C_CrossServerCorpsBattleRank {
    List<CorpsInfo, int32_t> teams;
};
struct Packet_S2C_CrossServerCorpsMatchInfo {
    CorpsMatchInfo match;
};
struct Packet_S2C_CrossServerCorpsMatchList {
    int32_t endMark{};
    List<CorpsMatchInfo, int32_t> matches;
};
struct Packet_C2S_CrossServerCorpsRecord {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_RECORD;
};
struct Packet_S2C_CrossServerCorpsRecord {
    uint32_t result{};  // 0 if the player's troops couldn't be recorded
};
struct Packet_C2S_CrossServerCorpsPlayerJion {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_PLAYER_JION;
    int32_t teamIndex{};
};
struct Packet_S2C_CrossServerCorpsCdInfo {
    int32_t kind{};  // 0: not possible, 1: too soon to join a team, 2: too soon to record troops, 3: no challenge now
    int32_t leftSeconds{}, extraValue{};
};

// A team and its members

struct CorpsPlayerInfo {
    enum Office : int32_t { Member, Leader, Deputy };
    int64_t accId{};  // unique only among the players of one server
    int32_t teamId{}, level{};
    Text<36> userName;
    Text<48> serverName;
    Text<30> serverId;
    int32_t efficiency{};  // the player's fight force
    int32_t pos{};         // place in the formation, 0 to 29, or -1 for none
    int32_t office{};
};
struct Packet_C2S_CrossServerCorpsCreate {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_CREATE;
    int32_t joinLevel{}, joinPower{};
};
struct Packet_C2S_CrossServerCorpsEdit {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_EDIT;
    int32_t teamId{}, joinLevel{}, joinPower{};
};
struct Packet_C2S_CrossServerCorpsDiss {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_DISS;
    int32_t teamId{};
};
struct Packet_S2C_CrossServerCorpsDiss {
    int32_t teamId{};
};
struct Packet_C2S_CrossServerCorpsPlayerInfo {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO;
    int32_t teamId{};
};
struct Packet_S2C_CrossServerAllCorpsPlayerInfo {
    int32_t endMark{};
    List<CorpsPlayerInfo, int32_t> players;
};
struct Packet_S2C_CrossServerCorpsPlayerInfo {
    CorpsPlayerInfo playerInfo;
};
// Turns a member into a deputy, or a deputy into a member.
struct Packet_C2S_CrossServerCorpsPlayerOffice {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_PLAYER_OFFICE;
    int64_t accId{};
    int32_t teamId{};
    Text<30> serverId;
};
struct Packet_C2S_CrossServerCorpsPlayerKick {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK;
    int64_t accId{};
    int32_t teamId{};
    Text<30> serverId;
};
struct Packet_C2S_CrossServerCorpsPlayerPos {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_PLAYER_POS;
    int64_t accId{};
    int32_t teamId{}, pos{};
    Text<30> serverId;
};
struct Packet_C2S_CrossServerCorpsPlayerLeave {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_PLAYER_LEAVE;
    int32_t teamId{};
};
struct Packet_S2C_CrossServerCorpsPlayerLeave {
    int32_t unknown0{};
    int64_t accId{};
    Text<30> serverId;
};

// The live view of a match

struct Packet_C2S_CrossServerCorpsBattleEnter {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_BATTLE_ENTER;
    int32_t matchIndex{};
};
struct Packet_C2S_CrossServerCorpsBattleFight {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_BATTLE_FIGHT;
    int32_t matchIndex{};
};
struct Packet_S2C_CrossServerCorpsBattleTitle {
    int32_t sideFlag{};  // 1 if the first team is shown as the player's own; any other value means the second team
    int32_t firstCountry{}, secondCountry{};
    int32_t firstAdd{}, secondAdd{};        // bonus for each member
    int32_t firstNumber{}, secondNumber{};  // number of members
    Text<36> firstLeader;
    Text<48> firstServer;
    Text<36> secondLeader;
    Text<48> secondServer;
};
struct CorpsBattlePlayerInfo {
    int64_t playerId{};  // -1 for an empty place
    Text<36> name;
    Text<48> secondText;
    int32_t slot{};
};
struct Packet_S2C_CrossServerCorpsBattlePlayerInfo {
    int32_t teamKey{};  // 1 for the first team, 2 for the second
    int32_t endMark{};  // -1 in the last of these messages; the players of both teams have then arrived
    List<CorpsBattlePlayerInfo, int32_t> records;
};
struct Packet_S2C_CrossServerCorpsBattleChallenger {
    int32_t slot{}, power{};
};
struct Packet_S2C_CrossServerCorpsBattleResult {
    static constexpr int32_t GroupBattle = 2;  // any other kind is a duel
    uint64_t reportId{};
    int32_t battleKind{}, extraValue{};
};

struct Packet_C2S_CrossServerCorpsBattleReward {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_BATTLE_REWARD;
    enum Action : uint32_t { Ask, Take };
    uint32_t action{};
};
struct Packet_S2C_CrossServerCorpsBattleReward {
    int32_t state = -1;  // 0 if the player can take a reward, -1 if there is none
    uint32_t rank{}, score{}, isLeader{};
};

}  // namespace Protocol
