#pragma once
#include "net/messages/team_battle.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerCorpsMatchInfo s_crossServerCorpsMatchInfo;  // unused
// Stage of the team battle, and seconds until the next one.
inline Protocol::Packet_S2C_CrossServerCorpsBattleDownTime s_crossServerCorpsBattleDownTime;
inline Protocol::Packet_S2C_CrossServerCorpsBattleRank s_crossServerCorpsBattleRank;  // ranking of the teams
inline Protocol::Packet_S2C_CrossServerCorpsDiss s_crossServerCorpsDiss;    // the team that was dissolved last
inline Protocol::Packet_S2C_CrossServerCorpsInfo s_crossServerCorpsInfo;    // the team that was created or changed last
inline Protocol::Packet_S2C_CrossServerCorpsOther s_crossServerCorpsOther;  // one page of the list of teams
// The player's team, and the stage of the battle.
inline Protocol::Packet_S2C_CrossServerCorpsPlayerState s_crossServerCorpsPlayerState;
// Reply when the player enters his troops for the battle: 0 if refused.
inline Protocol::Packet_S2C_CrossServerCorpsRecord s_crossServerCorpsRecord;
// All teams, in several parts.
inline std::vector<Protocol::Packet_S2C_CrossServerAllCorpsInfo> s_crossServerAllCorpsInfo;
// All matches, in several parts.
inline std::vector<Protocol::Packet_S2C_CrossServerCorpsMatchList> s_crossServerCorpsMatchList;
// The player who fights now in the match that is on the screen.
inline Protocol::Packet_S2C_CrossServerCorpsBattleChallenger s_crossServerCorpsBattleChallenger;
// The last fight in the match that is on the screen.
inline Protocol::Packet_S2C_CrossServerCorpsBattleResult s_crossServerCorpsBattleResult;
// The two teams of the match that is on the screen.
inline Protocol::Packet_S2C_CrossServerCorpsBattleTitle s_crossServerCorpsBattleTitle;
// The reason why the server has refused the player's last request, and when he can try again.
inline Protocol::Packet_S2C_CrossServerCorpsCdInfo s_crossServerCorpsCdInfo;
// The team member who has joined or changed last.
inline Protocol::Packet_S2C_CrossServerCorpsPlayerInfo s_crossServerCorpsPlayerInfo;
// The team member who has left last.
inline Protocol::Packet_S2C_CrossServerCorpsPlayerLeave s_crossServerCorpsPlayerLeave;
// Members of the team that is on the screen, in several parts.
inline std::vector<Protocol::Packet_S2C_CrossServerAllCorpsPlayerInfo> s_crossServerAllCorpsPlayerInfo;
// Members of both teams in the match that is on the screen, in several parts.
inline std::vector<Protocol::Packet_S2C_CrossServerCorpsBattlePlayerInfo> s_crossServerCorpsBattlePlayerInfo;
// The player's reward for the team battle; -1 in `state` if there is none.
inline Protocol::Packet_S2C_CrossServerCorpsBattleReward s_crossServerCorpsBattleReward;

}  // namespace GlobelValue
