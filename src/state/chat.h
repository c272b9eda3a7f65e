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
// True if the player has accepted an invitation in the chat. The next screen then joins that team or battle.
inline bool m_chatAutoJoinTeam = false;
inline std::vector<std::string> m_chatAutoJoinTeamStr;  // the fields of the tapped invitation
inline int32_t chatType = 4;
inline int32_t g_showCdTime = 0;
inline double g_showFirstTime = 0;
inline int32_t g_showTimes = 0;

// Limits how often the player can show things like generals and medals in the chat. Call it once for each attempt. True
// if the player must wait.
bool g_isShowCd();
void createChatEmoji(CCMarkupLabel* label);

}  // namespace GlobelValue
