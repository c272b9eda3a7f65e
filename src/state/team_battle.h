#pragma once
#include "net/messages/team_battle.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerCorpsMatchInfo s_crossServerCorpsMatchInfo;  // never read
// Team battle between servers: its stage, like the sign-up, and the seconds until the next stage.
inline Protocol::Packet_S2C_CrossServerCorpsBattleDownTime s_crossServerCorpsBattleDownTime;
// Ranking of the best teams in the team battle between servers.
inline Protocol::Packet_S2C_CrossServerCorpsBattleRank s_crossServerCorpsBattleRank;
// Team battle between servers: id of the team that was dissolved last, the player's own or another.
inline Protocol::Packet_S2C_CrossServerCorpsDiss s_crossServerCorpsDiss;
// Team battle between servers: the team that was founded or changed last, the player's own or another.
inline Protocol::Packet_S2C_CrossServerCorpsInfo s_crossServerCorpsInfo;
// Team battle between servers: one page of the list of teams from other servers.
inline Protocol::Packet_S2C_CrossServerCorpsOther s_crossServerCorpsOther;
// Team battle between servers: id of the player's own team, and the stage of the battle, like the sign-up.
inline Protocol::Packet_S2C_CrossServerCorpsPlayerState s_crossServerCorpsPlayerState;
// Team battle between servers: reply when the player enters his troops for the matches: 0 if refused.
inline Protocol::Packet_S2C_CrossServerCorpsRecord s_crossServerCorpsRecord;
// Team battle between servers: all teams of the player's server. The server sends this list in several parts.
inline std::vector<Protocol::Packet_S2C_CrossServerAllCorpsInfo> s_crossServerAllCorpsInfo;
// Team battle between servers: all matches of the player's team. The server sends this list in several parts.
inline std::vector<Protocol::Packet_S2C_CrossServerCorpsMatchList> s_crossServerCorpsMatchList;
// Team battle between servers: the player who fights now in the match that is on the screen.
inline Protocol::Packet_S2C_CrossServerCorpsBattleChallenger s_crossServerCorpsBattleChallenger;
// Team battle between servers: the last fight in the match that is on the screen.
inline Protocol::Packet_S2C_CrossServerCorpsBattleResult s_crossServerCorpsBattleResult;
// Team battle between servers: the two teams in the match that is on the screen.
inline Protocol::Packet_S2C_CrossServerCorpsBattleTitle s_crossServerCorpsBattleTitle;
// Team battle between servers: the reason for the server's last refusal, and when the player can try again.
inline Protocol::Packet_S2C_CrossServerCorpsCdInfo s_crossServerCorpsCdInfo;
// Team battle between servers: the last player who has joined the player's team, or whose place or office in it has
// changed. This can be the player himself.
inline Protocol::Packet_S2C_CrossServerCorpsPlayerInfo s_crossServerCorpsPlayerInfo;
// Team battle between servers: the last player who has left the player's team.
inline Protocol::Packet_S2C_CrossServerCorpsPlayerLeave s_crossServerCorpsPlayerLeave;
// Team battle between servers: members of the team that is on the screen. The server sends this list in several parts.
inline std::vector<Protocol::Packet_S2C_CrossServerAllCorpsPlayerInfo> s_crossServerAllCorpsPlayerInfo;
// Team battle between servers: members of both teams in the match that is on the screen. The server sends this list in
// several parts.
inline std::vector<Protocol::Packet_S2C_CrossServerCorpsBattlePlayerInfo> s_crossServerCorpsBattlePlayerInfo;
// The player's reward for the team battle between servers: 0 in `state` if he can claim it, -1 if there is none.
inline Protocol::Packet_S2C_CrossServerCorpsBattleReward s_crossServerCorpsBattleReward;

}  // namespace GlobelValue
