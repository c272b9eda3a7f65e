#pragma once
#include "net/messages/login.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ChangeNameResult changeNameInfo;
inline Protocol::Packet_S2C_EnterGame enterGameInfo;
inline Protocol::Packet_S2C_AccountMultiInfo multiInfo;
inline Protocol::Packet_S2C_UpdateDefaultAccount updateAccount;
inline bool isLoginRefused = false;  // the server has refused the login
inline int32_t morenRole = 0;
inline int32_t s_randomNum = 0;
inline Protocol::Packet_S2C_CreateNameResult createNameResult;
inline Protocol::Packet_S2C_CreateResult createResult;
inline Protocol::Packet_S2C_RandName randName;
inline Protocol::Packet_S2C_ModifyAccountName s_modifyAccountName;
inline Protocol::Packet_S2C_ModifyAccNameCost s_modifyAccountNameCost;
inline bool s_isClassicVersion = false;  // the current server runs the classic edition
inline uint8_t isFirstOpenPelto = 1;

}  // namespace GlobelValue
