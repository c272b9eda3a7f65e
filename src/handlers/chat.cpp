/*
 * Sorts incoming chat messages into the chat, a system notice or the toast of the battle between
 * servers, and queues broadcasts. The player's disabled types are checked first, and they are
 * forgotten at each login together with the messages.
 */
#include "state/chat.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/ChatCont.h"
#include "net/Handlers.h"

static void chat_msg(const Protocol::Packet_S2C_ChatMsg& message) {
    constexpr int fromOtherServers = 100, crossServerTip = 16;
    const auto isOff = [](int kind) { return std::ranges::count(G::disabledChatTypes, kind) > 0; };
    // Leaves before the toast as well, so this setting silences everything that names a server.
    if (isOff(fromOtherServers) && message.serverId.length > 0) return;
    // A disabled channel only skips the chat. The message can still become a toast below.
    if (!isOff(message.channel)) {
        // State 2 means that the message didn't reach its target, so a notice replaces it.
        if (message.targetState == 2)
            CCDataUitls::addSystemChatMsg(CCDataTools::getGameString("chat.notonline"));
        else
            CCDataUitls::addChatMsg(message);
    }
    // The battle between servers shows a message of this type as a toast. A player's message mustn't appear there.
    if (message.content.type != crossServerTip || message.senderName.length > 0) return;
    G::s_csChatTip = true;
    // The runs are appended one by one, so the previous toast must go first.
    G::s_csMsgContent.clear();
    for (const ChatCont& run : CCDataTools::getChatXmlData(message.content.text.str())) G::s_csMsgContent += run.text;
}
static void broad_msg(const Protocol::Packet_S2C_BroadMsg& message) { G::broadMsgs.push_back(message); }

static const Handlers NAMELESS{unmarked(take<chat_msg>(S_2_C_CHAT_MSG)), unmarked(take<broad_msg>(S_2_C_BROAD_MSG)),
                               keep<&G::m_queryNpcMutiBattle>(S_2_C_MUTI_NPC_BATTLE_QUERY)};
const Until NAMELESS(EachLogin, G::chatMsgs, G::disabledChatTypes, G::m_chatAutoJoinTeam, G::m_chatAutoJoinTeamStr,
                     G::broadMsgs, G::g_showTimes, G::g_showFirstTime, G::g_showCdTime);
static const Until NAMELESS(EachLogin, [] { G::chatType = 1; });  // the world channel
const Until NAMELESS(AnotherRole, G::chatMsg, G::newChatMsg, G::s_csChatTip, G::s_csMsgContent);
