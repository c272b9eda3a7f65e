#pragma once
#include <map>

#include "net/messages/mail.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_MailInfo mailInfo;                 // unused
inline Protocol::Packet_S2C_GetRewardReply s_mailRewardReply;  // reply when the player takes the attachments of a mail
inline int32_t delMailType = 0;  // the kind of mails that the player deletes all at once; -1 for all kinds
// The player's mails in the order of the list; points into `mailIdTypesMap`.
inline std::vector<Protocol::MailIdTypes*> mailIdTypes;
inline std::map<uint64_t, Protocol::MailIdTypes> mailIdTypesMap;  // kind and state of each mail, by id
inline std::map<uint64_t, Protocol::MailInfo> mailInfoMap;  // contents of the mails that the player has opened, by id
inline std::vector<std::string> s_mailRewardMsg;            // unused
inline bool isHasNewMail = false;  // true if a mail has arrived since the player last opened his mails
inline int32_t mailPageIndex = 1;  // unused

}  // namespace GlobelValue
