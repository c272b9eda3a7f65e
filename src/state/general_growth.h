#pragma once
#include "net/messages/general_growth.h"

namespace GlobelValue {

// Reply when the player spends points on one of his own skills: the skill, and the points that he has left.
inline Protocol::Packet_S2C_AllocMasterSkill s_allocMasterSkill;
// How far the player has got in each area that raises his fight force, like training and equipment.
inline Protocol::Packet_S2C_RankPowerProgress rankPowerProress;
// The strategy that the player has chosen for his battles; 0 for none.
inline Protocol::Packet_S2C_MasterSelectTaolueSkill s_allocTaolvSkill;
// When the player resets his skills: true if he also wants to reset those for his confidants.
inline bool s_isSelectBosmReset = false;
// When the player resets his skills: true if he also wants to reset those for his heirs.
inline bool s_isSelectChildIdReset = false;
// The page that the harem shows first when it opens: 1 for the search for beauties, 2 for the family's rooms, 0 for its
// usual page.
inline int32_t upForceFlag = 0;
inline Protocol::Packet_S2C_LoadMasterOtherSkill s_loadMasterOtherSkill;  // never read
inline Protocol::Packet_S2C_ResetSkill s_resetSkill;                      // never read
inline Protocol::Packet_S2C_LoadMasterExp s_loadMasterExp;                // the player's own level and experience
// The player's skills, and the points that he can still spend on them.
inline Protocol::Packet_S2C_LoadMasterInfo s_loadMasterInfo;
inline bool s_isFirstGetInfo = true;    // true until the server has sent the player's own level and experience
inline bool s_isNeedShowTip = false;    // true if the game must still tell the player that he has reached a new level
inline bool s_isNeedUpdateExp = false;  // true if the screen must still update the player's level and experience

}  // namespace GlobelValue
