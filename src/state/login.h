#pragma once
#include "net/messages/login.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ChangeNameResult changeNameInfo;  // reply when the player changes his name: 2 if refused
// Reply when the player enters the game with a role: 0 if accepted.
inline Protocol::Packet_S2C_EnterGame enterGameInfo;
inline Protocol::Packet_S2C_AccountMultiInfo multiInfo;  // the account's roles on this server
// Reply when the player chooses his default role: 0 if accepted.
inline Protocol::Packet_S2C_UpdateDefaultAccount updateAccount;
inline bool isLoginRefused = false;                             // true if the server has refused the login
inline int32_t morenRole = 0;                                   // index of the default role in `multiInfo`; -1 for none
inline int32_t s_randomNum = 0;                                 // 0 or 1: chooses one of two backgrounds for the login
inline Protocol::Packet_S2C_CreateNameResult createNameResult;  // reply to the name of a new role: 1 if accepted
inline Protocol::Packet_S2C_CreateResult createResult;          // reply when the player creates a role: 1 if accepted
inline Protocol::Packet_S2C_RandName randName;                  // a random name that the server suggests
// Reply when the player pays for a new name: 1 if accepted.
inline Protocol::Packet_S2C_ModifyAccountName s_modifyAccountName;
inline Protocol::Packet_S2C_ModifyAccNameCost s_modifyAccountNameCost;  // price of a new name in gold
inline bool s_isClassicVersion = false;  // true if the current server runs the classic edition of the game
inline uint8_t isFirstOpenPelto = 1;     // unused

}  // namespace GlobelValue
