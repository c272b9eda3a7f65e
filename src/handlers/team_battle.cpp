/*
 * Collects the server's messages about cross-server corps battles. Messages that bring a list in
 * several parts go through the small functions below, which differ in what they do with a part
 * that follows a complete list. Other messages simply have their latest content kept in a global.
 * The lists of parts are emptied at each login, so a new session starts without leftovers.
 */
#include "state/team_battle.h"

#include "net/Handlers.h"

using namespace Protocol;

namespace {

// Adds a part to a list. If the list is already complete, the part begins a new one.
template <class Part>
void append(std::vector<Part>& parts, const Part& part) {
    // Test before adding. If the test came after, the part that completes a list would clear it at
    // once. For example, when a complete list of three parts gets another part, one part remains.
    if (isComplete(parts)) parts.clear();
    parts.push_back(part);
}

void cross_Server_All_Corps_Info(const Packet_S2C_CrossServerAllCorpsInfo& part) {
    append(G::s_crossServerAllCorpsInfo, part);
}
// Unlike `append`, this ignores parts that follow a complete list. The list stays as it is until
// something empties it.
void cross_Server_All_Corps_Player_Info(const Packet_S2C_CrossServerAllCorpsPlayerInfo& part) {
    if (!isComplete(G::s_crossServerAllCorpsPlayerInfo)) G::s_crossServerAllCorpsPlayerInfo.push_back(part);
}
void cross_Server_Corps_Match_List(const Packet_S2C_CrossServerCorpsMatchList& part) {
    append(G::s_crossServerCorpsMatchList, part);
}
// Nothing here recognises the end of this list, so each part is added to those already stored
// until the list is emptied.
void cross_Server_Corps_Battle_Player_Info(const Packet_S2C_CrossServerCorpsBattlePlayerInfo& part) {
    G::s_crossServerCorpsBattlePlayerInfo.push_back(part);
}

const Handlers NAMELESS{
    take<cross_Server_All_Corps_Info>(S_2_C_CROSS_SERVER_ALL_CORPS_INFO),
    take<cross_Server_All_Corps_Player_Info>(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO),
    take<cross_Server_Corps_Match_List>(S_2_C_CROSS_SERVER_CORPS_MATCH_LIST),
    take<cross_Server_Corps_Battle_Player_Info>(S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO),
    keep<&G::s_crossServerCorpsPlayerState>(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE),
    keep<&G::s_crossServerCorpsInfo>(S_2_C_CROSS_SERVER_CORPS_INFO),
    keep<&G::s_crossServerCorpsDiss>(S_2_C_CROSS_SERVER_CORPS_DISS),
    keep<&G::s_crossServerCorpsRecord>(S_2_C_CROSS_SERVER_CORPS_RECORD),
    keep<&G::s_crossServerCorpsPlayerInfo>(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO),
    keep<&G::s_crossServerCorpsPlayerLeave>(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE),
    keep<&G::s_crossServerCorpsMatchInfo>(S_2_C_CROSS_SERVER_CORPS_MATCH_INFO),
    keep<&G::s_crossServerCorpsBattleTitle>(S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE),
    keep<&G::s_crossServerCorpsBattleChallenger>(S_2_C_CROSS_SERVER_CORPS_BATTLE_CHALLENGER),
    keep<&G::s_crossServerCorpsBattleResult>(S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT),
    keep<&G::s_crossServerCorpsBattleRank>(S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK),
    keep<&G::s_crossServerCorpsCdInfo>(S_2_C_CROSS_SERVER_CORPS_CD_INFO),
    keep<&G::s_crossServerCorpsBattleDownTime>(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME),
    keep<&G::s_crossServerCorpsOther>(S_2_C_CROSS_SERVER_CORPS_OTHER),
    keep<&G::s_crossServerCorpsBattleReward>(S_2_C_CROSS_SERVER_CORPS_BATTLE_REWARD),
};
// Clears these lists at each login, because they may be unfinished: if the connection breaks while the server sends a
// list, its end never arrives.
const Until NAMELESS(EachLogin, G::s_crossServerAllCorpsInfo, G::s_crossServerCorpsMatchList,
                     G::s_crossServerAllCorpsPlayerInfo, G::s_crossServerCorpsBattlePlayerInfo);

}  // namespace
