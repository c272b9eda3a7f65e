/*
 * Posts a link to a battle report in the chat channel that the player picks. The constructors that
 * take a record reduce it to the same five values through setReport(); the default one leaves the
 * id empty until setAthleticsReportInfo() supplies it. OnClick() then hands these values to
 * sendReportChat(), partly as arguments and partly through global variables that it sets just for
 * the call.
 */
#include "scenes/battle/CCItemReportArea.h"

#include <utility>

#include "net/BattleRecords.h"
#include "net/MyThread.h"
#include "scenes/battle/BattleUILayer.h"
#include "state/arena.h"
#include "state/chat.h"

CCItemReportArea::CCItemReportArea() : ChannelPanel("chat.showreport", 230, 190) {}
CCItemReportArea::CCItemReportArea(const PersonalBattleData& battle, bool isOfArena) : CCItemReportArea() {
    setReport(isOfArena ? ReportKind::Arena : ReportKind::Battle, battle.reportHost, battle.reportId,
              battle.attacker.name, BattleUILayer::nameOfDefender(battle));
}
CCItemReportArea::CCItemReportArea(const GroupBattleData& battle) : CCItemReportArea() {
    setReport(ReportKind::GroupBattle, battle.reportHost, battle.reportId, battle.attackerName, battle.defenderName);
}
CCItemReportArea::CCItemReportArea(const GroupBattleDataNew& battle) : CCItemReportArea() {
    setReport(ReportKind::NewerGroupBattle, battle.reportHost, battle.reportId, battle.attackerName,
              battle.defenderName);
}
CCItemReportArea::CCItemReportArea(const ChallengeBattle& duel) : CCItemReportArea() {
    setReport(ReportKind::Duel, duel.reportHost, duel.reportId, duel.attacker.name, duel.defender.name);
}

void CCItemReportArea::setAthleticsReportInfo(const std::string& battleReportId, const std::string& attacker,
                                              const std::string& defender) {
    setReport(ReportKind::Arena, "", battleReportId, attacker, defender);
}
void CCItemReportArea::setReport(ReportKind::Kind kind, const std::string& host, const std::string& id,
                                 const std::string& attacker, const std::string& defender) {
    m_kind = kind, m_host = host, m_reportId = id, m_attacker = attacker, m_defender = defender;
}

void CCItemReportArea::OnClick(int channel) {
    setVisible(false);
    // The panel is hidden before this check, so a click without a report still closes it but posts
    // nothing.
    if (m_reportId.empty()) return;
    G::s_isAthleticsReportSending = m_kind == ReportKind::Arena;
    // sendReportChat() reads the host from `REPORT_SEA_IP`, except for reports from the arena.
    const std::string next = std::exchange(MyThread::REPORT_SEA_IP, m_host);
    CCDataUitls::sendReportChat(channel, m_kind, m_reportId, m_attacker, m_defender);
    // Puts back the host that was there before the call, because the variable is shared. `next`
    // holds that old value: exchange() returned it while storing this report's host.
    MyThread::REPORT_SEA_IP = next;
    G::s_isAthleticsReportSending = false;
}
