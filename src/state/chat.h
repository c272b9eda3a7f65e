#pragma once
#include <list>

#include "net/messages/chat.h"

class CCMarkupLabel;

namespace GlobelValue {

inline Protocol::Packet_S2C_ChatMsg chatMsg;
inline std::vector<int32_t> disabledChatTypes;
inline uint8_t newChatMsg = 0;
inline std::list<Protocol::Packet_S2C_BroadMsg> broadMsgs;
inline Protocol::Packet_S2C_QueryNpcMutiBattle m_queryNpcMutiBattle;
inline std::list<Protocol::Packet_S2C_ChatMsg> chatMsgs;  // received chat messages
inline uint8_t s_csChatTip = 0;
inline std::string s_csMsgContent;
inline bool m_chatAutoJoinTeam =
    false;  // a group-battle team link in chat was followed; the group battle dialogs join that team
inline std::vector<std::string> m_chatAutoJoinTeamStr;  // fields of the clicked chat team link (team and battle ids)
inline int32_t chatType = 4;
inline int32_t g_showCdTime = 0;
inline double g_showFirstTime = 0;
inline int32_t g_showTimes = 0;

bool g_isShowCd();  // too many shows in the chat: refuse this one
void createChatEmoji(CCMarkupLabel* label);

}  // namespace GlobelValue
