#pragma once
#include <map>

#include "net/messages/mail.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_MailInfo mailInfo;
inline Protocol::Packet_S2C_GetRewardReply s_mailRewardReply;
inline int32_t delMailType = 0;
inline std::vector<Protocol::MailIdTypes*> mailIdTypes;  // points into mailIdTypesMap
inline std::map<uint64_t, Protocol::MailIdTypes> mailIdTypesMap;
inline std::map<uint64_t, Protocol::MailInfo> mailInfoMap;
inline std::vector<std::string> s_mailRewardMsg;
inline bool isHasNewMail = false;
inline int32_t mailPageIndex = 1;

}  // namespace GlobelValue
