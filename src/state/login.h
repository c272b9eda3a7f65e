#pragma once
#include "net/messages/login.h"

namespace GlobelValue {

// Reply when the player renames a role before he enters the game with it: 2 if the server refuses the name.
inline Protocol::Packet_S2C_ChangeNameResult changeNameInfo;
// Reply when the player enters the game with the role that he has chosen: 0 if accepted.
inline Protocol::Packet_S2C_EnterGame enterGameInfo;
// The roles (characters) that the player has on the current server.
inline Protocol::Packet_S2C_AccountMultiInfo multiInfo;
// Reply when the player makes one of his roles the default one: 0 if accepted.
inline Protocol::Packet_S2C_UpdateDefaultAccount updateAccount;
inline bool isLoginRefused = false;  // true if the server has refused the player's last login
// The player's default role: its index in `multiInfo`, which lists all his roles; -1 if he has none.
inline int32_t morenRole = 0;
inline int32_t s_randomNum = 0;  // background picture of the login, chosen at random: 0 or 1
// Reply when the player chooses a name for a new role: 1 if accepted, 2 if refused.
inline Protocol::Packet_S2C_CreateNameResult createNameResult;
inline Protocol::Packet_S2C_CreateResult createResult;  // reply when the player creates a role: 1 if accepted
inline Protocol::Packet_S2C_RandName randName;  // a random name that the server suggests when the player must enter one
// Reply when the player pays gold to rename his role: 1 if accepted.
inline Protocol::Packet_S2C_ModifyAccountName s_modifyAccountName;
inline Protocol::Packet_S2C_ModifyAccNameCost s_modifyAccountNameCost;  // price in gold for renaming the player's role
inline bool s_isClassicVersion = false;  // true if the current server runs the classic edition of the game
inline uint8_t isFirstOpenPelto = 1;     // never read

}  // namespace GlobelValue
