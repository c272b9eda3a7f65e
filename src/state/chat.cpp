/*
 * Builds chat lines on the device, sends links to battle reports, and limits how often the player
 * may show things. Local lines go through `addChatMsg`, which stores them, sets the flags and
 * notifies listeners. `sendReportChat` only sends a message and stores no line.
 */
#include "state/chat.h"

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "config/ReportKind.h"
#include "engine/Clock.h"
#include "engine/Notifications.h"
#include "net/CCCmdManager.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "net/ReportHost.h"
#include "state/arena.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"

using Protocol::Packet_S2C_ChatMsg;

static Packet_S2C_ChatMsg lineOf(uint8_t channel, uint16_t type, const std::string& text) {
    Packet_S2C_ChatMsg line;
    line.channel = channel;
    line.contentCount = 1;
    line.content = {type, text};
    return line;
}

void CCDataUitls::addChatMsg(const Packet_S2C_ChatMsg& line) {
    constexpr size_t most = 25;
    G::chatMsg = line;
    G::chatMsgs.push_back(line);
    if (G::chatMsgs.size() > most) G::chatMsgs.pop_front();
    G::s2c_msg[S_2_C_CHAT_MSG] = true;
    G::newChatMsg = true;
    Notifications::shared().post("chatMsg");
}
void CCDataUitls::addSystemChatMsg(const std::string& text, uint8_t channel) { addChatMsg(lineOf(channel, 1, text)); }

// Adds nothing if the id or a name is empty. Commas separate the link and the names: id 7 gives a
// text that ends in `/BattleReport/7,A,B`.
void CCDataUitls::addSelfBattleReport(int32_t type, const std::string& reportId, const std::string& name1,
                                      const std::string& name2) {
    if (reportId.empty() || name1.empty() || name2.empty()) return;
    Packet_S2C_ChatMsg line =
        lineOf(4, uint16_t(type),
               "http://" + MyThread::SERVER_IP_STR + "/BattleReport/" + reportId + "," + name1 + "," + name2);
    line.senderName = G::accinfo.roleName;
    addChatMsg(line);
}
void CCDataUitls::addAthleticsChatMsg(const Protocol::Packet_S2C_AthleticsBattleResult& message) {
    const Protocol::AthleticsBattleResult& result = message.result;
    const std::string text = "/" + convertReportIdToStr(result.duelReportId) + ",/" +
                             convertReportIdToStr(result.battleReportId) + "," + result.name1.str() + "," +
                             result.name2.str() + "," + std::to_string(int32_t(result.result));
    debugLog("addAthleticsChatMsg content = %s", text.c_str());
    addChatMsg(lineOf(1, ReportKind::Arena, text));
}

void CCDataUitls::sendReportChat(int32_t channel, int32_t type, const std::string& reportId, std::string name1,
                                 std::string name2) {
    // An empty name becomes a placeholder. The suffix depends on the type that the caller passed,
    // so this must run before the arena branch replaces `type`.
    for (std::string* name : {&name1, &name2}) {
        if (name->empty()) *name = CCDataTools::getGameString("chat.no_athletics_general");
        if (type == ReportKind::NewerGroupBattle) *name += CCDataTools::getGameString("dialog.pvp.text19");
    }
    const std::string names = "," + name1 + "," + name2;
    std::string link = "http://" + MyThread::REPORT_SEA_IP + "/BattleReport/" + reportId + names;
    if (G::s_isAthleticsReportSending) {
        // The server that holds the arena also stores its reports.
        const std::string& arenaId = G::s_athleticsReportIdMap[reportId];
        const std::string host = "http://" + G::s_athleticsStatus[1].address.str() + WebPort + "/BattleReport/";
        // An arena link holds two reports: first the one from the map, then `reportId`. In the
        // local arena both are bare paths, otherwise each carries the arena server's address.
        link =
            isLocalArena() ? "/" + arenaId + ",/" + reportId + names : host + arenaId + "," + host + reportId + names;
        type = ReportKind::Arena;
    }
    Protocol::Packet_C2S_ChatMsg message;
    message.channel = uint8_t(channel);
    message.contentCount = 1;
    message.content = {uint16_t(type), link};
    Protocol::send(message);
}

bool G::keepInvitation(const char* kind) {
    // The flag is tested first, so the fields are read only while an invitation is pending. They
    // must not be empty then.
    m_chatAutoJoinTeam = m_chatAutoJoinTeam && m_chatAutoJoinTeamStr[0] == kind;
    return m_chatAutoJoinTeam;
}

// The 90 seconds run from the first counted call and don't slide. Calls 1 to 10 in them return
// false; call 11 returns true and starts a wait of 180 seconds. Calls during the wait aren't
// counted and don't lengthen it.
bool G::g_isShowCd() {
    constexpr int window = 90, most = 10, pause = 180;
    const double now = Clock::steady(), passed = now - g_showFirstTime;
    if (g_showCdTime > 0) {
        if (passed < g_showCdTime) return true;
        // With the count at 0, the next check fails, and this call becomes the first of a new 90
        // seconds.
        g_showCdTime = g_showTimes = 0;
    }
    if (g_showTimes > 0 && passed <= window) {
        if (++g_showTimes <= most) return false;
        g_showTimes = 0;
        g_showCdTime = pause;
        g_showFirstTime = now;
        return true;
    }
    g_showTimes = 1;
    g_showFirstTime = now;
    return false;
}
