#pragma once
#include "net/messages/general_growth.h"

namespace GlobelValue {

// Reply when the player puts points into one of his skills.
inline Protocol::Packet_S2C_AllocMasterSkill s_allocMasterSkill;
inline Protocol::Packet_S2C_RankPowerProgress rankPowerProress;  // progress of each part of the player's fight force
// The strategy that the player has chosen for his battles; 0 for none.
inline Protocol::Packet_S2C_MasterSelectTaolueSkill s_allocTaolvSkill;
inline bool s_isSelectBosmReset = false;  // true if the reset of the player's skills includes those for his confidants
inline bool s_isSelectChildIdReset = false;  // true if the reset of the player's skills includes those for his heirs
// The page that the harem opens first: 1 the search for beauties, 2 the family's rooms, 0 none.
inline int32_t upForceFlag = 0;
inline Protocol::Packet_S2C_LoadMasterOtherSkill s_loadMasterOtherSkill;  // unused
inline Protocol::Packet_S2C_ResetSkill s_resetSkill;                      // unused
inline Protocol::Packet_S2C_LoadMasterExp s_loadMasterExp;                // the player's own level and experience
// The player's skills, and the points that he can still spend on them.
inline Protocol::Packet_S2C_LoadMasterInfo s_loadMasterInfo;
inline bool s_isFirstGetInfo = true;    // true until the player's own level and experience have arrived
inline bool s_isNeedShowTip = false;    // true if the game must still announce that the player has reached a new level
inline bool s_isNeedUpdateExp = false;  // true if the overlay must update the player's level and experience

}  // namespace GlobelValue
