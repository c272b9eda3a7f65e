#pragma once
#include <list>

#include "net/messages/chat.h"

class CCMarkupLabel;

namespace GlobelValue {

inline Protocol::Packet_S2C_ChatMsg chatMsg;  // unused
// Channels that the player has switched off; 100 means players of other servers.
inline std::vector<int32_t> disabledChatTypes;
inline uint8_t newChatMsg = 0;  // 1 if `chatMsgs` has a line that the screen doesn't show yet
// Announcements that run across the top of the screen, again and again.
inline std::list<Protocol::Packet_S2C_BroadMsg> broadMsgs;
// State of the team to which the player was invited in the chat.
inline Protocol::Packet_S2C_QueryNpcMutiBattle m_queryNpcMutiBattle;
inline std::list<Protocol::Packet_S2C_ChatMsg> chatMsgs;  // the latest 25 lines of the chat
inline uint8_t s_csChatTip = 0;                           // 1 if `s_csMsgContent` has not been shown yet
inline std::string s_csMsgContent;  // news for the screen of the battle between servers, without mark-up
// True while the player is on the way to a team or a battle to which he was invited in the chat.
inline bool m_chatAutoJoinTeam = false;
inline std::vector<std::string> m_chatAutoJoinTeamStr;  // the parts of the invitation that the player tapped
inline int32_t chatType = 4;                            // the channel in which the player writes, a `ChatChannel`
inline int32_t g_showCdTime = 0;  // seconds for which `g_isShowCd` makes the player wait; 0 if he needn't
// Start of the wait or, if there is none, of the time in which `g_showTimes` counts; in seconds of `Clock::steady`.
inline double g_showFirstTime = 0;
inline int32_t g_showTimes = 0;  // number of things that the player has shown in the chat since `g_showFirstTime`

// True if the player has shown too many things in the chat, like generals or medals, and must wait. Call this function
// only when he wants to show something, because it counts the calls.
bool g_isShowCd();
void createChatEmoji(CCMarkupLabel* label);

}  // namespace GlobelValue
