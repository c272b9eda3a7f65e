/*
 * Builds the tabs of the mail box from the same three panels: letter, reply and list. The tabs
 * differ in the kind of mail given to the list, and the tab for all mail can also start a letter.
 */
#include "features/mail/CCMailAllDialog.h"

#include "features/mail/CCMailInfoPanel.h"
#include "features/mail/CCMailListPanel.h"
#include "features/mail/CCMailReplyPanel.h"
#include "net/messages/mail.h"

using Protocol::MailInfo;

static const DialogTab<CCMailAllDialog> all{Tab::Mail};
static const DialogTab<CCMailSysDialog> ofTheGame{Tab::MailOfGame};
static const DialogTab<CCMailPlayerDialog> ofPlayers{Tab::MailOfPlayers};
static const DialogTab<CCMailBattleDialog> reports{Tab::BattleReports};

MailDialog::MailDialog(int kind) : m_infoPanel(add(this, make<CCMailInfoPanel>(), {473, 10})) {
    // The reply panel needs the letter panel and the other way round, so the second link is set
    // afterwards. The list needs both and comes last.
    auto* replyPanel = add(this, make<CCMailReplyPanel>(m_infoPanel), {473, 10});
    m_infoPanel->setReplyPanel(replyPanel);
    m_listPanel = add(this, make<CCMailListPanel>(kind, m_infoPanel, replyPanel), {12, 10});
}

CCMailAllDialog::CCMailAllDialog(const PlayerName& recipient) : MailDialog(CCMailListPanel::AllKinds) {
    // Only this tab gives the letter panel its list, which the panel uses to delete a letter after
    // its reward is taken.
    m_infoPanel->setMailListPanle(m_listPanel);
    if (recipient.length) m_listPanel->openMailTo(recipient.exact());
}
CCMailSysDialog::CCMailSysDialog() : MailDialog(MailInfo::System) {}
CCMailPlayerDialog::CCMailPlayerDialog() : MailDialog(MailInfo::Player) {}
CCMailBattleDialog::CCMailBattleDialog() : MailDialog(MailInfo::Battle) {}
