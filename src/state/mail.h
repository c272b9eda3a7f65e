#pragma once
#include <map>

#include "net/messages/mail.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_MailInfo mailInfo;  // never read
// Reply when the player takes the attachments of a mail: 1 in `result` if accepted.
inline Protocol::Packet_S2C_GetRewardReply s_mailRewardReply;
// The player can delete all mails of one kind at once. This is the kind that he has last deleted; -1 for all kinds.
inline int32_t delMailType = 0;
// The player's mails in the order of the list on the screen. The pointers lead into `mailIdTypesMap`.
inline std::vector<Protocol::MailIdTypes*> mailIdTypes;
// Kind of each of the player's mails, and whether its attachments are taken; by mail id.
inline std::map<uint64_t, Protocol::MailIdTypes> mailIdTypesMap;
// Contents of the player's mails, as far as the game has loaded them, by mail id.
inline std::map<uint64_t, Protocol::MailInfo> mailInfoMap;
inline std::vector<std::string> s_mailRewardMsg;  // unused
inline bool isHasNewMail = false;                 // true if a mail has arrived since the player last opened his mails
inline int32_t mailPageIndex = 1;                 // unused

}  // namespace GlobelValue
