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
inline std::list<Protocol::Packet_S2C_ChatMsg> chatMsgs;  // the latest 25 lines of the chat
inline uint8_t s_csChatTip = 0;
inline std::string s_csMsgContent;
// True while the player is on the way to a team or a battle to which he was invited in the chat.
inline bool m_chatAutoJoinTeam = false;
inline std::vector<std::string> m_chatAutoJoinTeamStr;  // the fields of the tapped invitation
inline int32_t chatType = 4;
inline int32_t g_showCdTime = 0;
inline double g_showFirstTime = 0;
inline int32_t g_showTimes = 0;

// True if the player has shown too many things in the chat, like generals or medals, and must wait. Call this function
// only when he wants to show something, because it counts the calls.
bool g_isShowCd();
void createChatEmoji(CCMarkupLabel* label);

}  // namespace GlobelValue
