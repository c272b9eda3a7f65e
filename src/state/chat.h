#pragma once
#include <list>

#include "net/messages/chat.h"

namespace Protocol {
struct Packet_S2C_AthleticsBattleResult;
}

// The kinds of teams to which players invite each other in the chat. An invitation begins with its kind.
namespace InvitationTo {
inline constexpr const char *CampaignTeam = "18", *PrisonTeam = "19", *CityBattle = "20";
}

namespace GlobelValue {

inline Protocol::Packet_S2C_ChatMsg chatMsg;  // never read
// Channels that the player doesn't want to see in the chat. 100 stands for players of other servers.
inline std::vector<int32_t> disabledChatTypes;
inline uint8_t newChatMsg = 0;  // 1 if the chat has a new line that the screen doesn't show yet
// Announcements that run across the top of the screen, again and again.
inline std::list<Protocol::Packet_S2C_BroadMsg> broadMsgs;
// The player has tapped an invitation to a team in the chat. This says if the team still has room for him.
inline Protocol::Packet_S2C_QueryNpcMutiBattle m_queryNpcMutiBattle;
inline std::list<Protocol::Packet_S2C_ChatMsg> chatMsgs;  // the latest 25 lines of the chat
inline uint8_t s_csChatTip = 0;     // 1 if the screen must still show the last news about the battle between servers
inline std::string s_csMsgContent;  // text of the last news about the battle between servers, without mark-up
// True while the player is on the way to a team or a battle to which he was invited in the chat.
inline bool m_chatAutoJoinTeam = false;
// The last invitation that the player has tapped in the chat, split into its fields, like the kind and the team.
inline std::vector<std::string> m_chatAutoJoinTeamStr;
// Drops the player's invitation if it isn't of this kind, one of `InvitationTo`, because he has left the place to which
// it led. True if he is still on the way to a team of this kind.
bool keepInvitation(const char* kind);
inline int32_t chatType = 4;  // the channel in which the player writes his chat messages, a `ChatChannel`
// If the player shows too many things in the chat, like generals or medals, he must wait. This is the length of his
// wait in seconds, or 0 if he needn't wait.
inline int32_t g_showCdTime = 0;
// The player may show only a few things in the chat, like generals, within 90 seconds. If he shows more, he must wait.
// This is the start of his wait, or of the 90 seconds if he needn't wait. In seconds of `Clock::steady`.
inline double g_showFirstTime = 0;
// The player may show only a few things in the chat, like generals, within 90 seconds. This is how many he has shown in
// the current 90 seconds.
inline int32_t g_showTimes = 0;

// True if the player has shown too many things in the chat, like generals or medals, and must wait. Call this function
// only when he wants to show something, because it counts the calls.
bool g_isShowCd();

}  // namespace GlobelValue

namespace CCDataUitls {
// Adds a line to the chat. `G::chatMsgs` keeps only the newest 25 lines.
void addChatMsg(const Protocol::Packet_S2C_ChatMsg& line);
void addSystemChatMsg(const std::string& text, uint8_t channel = 0);
void addSelfBattleReport(int32_t type, const std::string& reportId, const std::string& name1, const std::string& name2);
void addAthleticsChatMsg(const Protocol::Packet_S2C_AthleticsBattleResult& result);
// Posts a link to a battle report on a chat channel.
void sendReportChat(int32_t channel, int32_t type, const std::string& reportId, std::string name1, std::string name2);
}  // namespace CCDataUitls
