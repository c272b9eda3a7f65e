#include "features/mail/CCMailListPanel.h"

#include <algorithm>
#include <utility>

#include "engine/CCLabelBMFont.h"
#include "engine/Keyboard.h"
#include "engine/lastTouch.h"
#include "features/mail/CCMailInfoPanel.h"
#include "features/mail/CCMailReplyPanel.h"
#include "state/CCDataUitls.h"
#include "state/mail.h"
#include "ui/CheckBox.h"
#include "ui/withIcon.h"

using namespace Protocol;

enum { Delete = 1, DeleteAll, Write, PreviousPage, NextPage, FirstRow = 10, FirstCheckBox = 20 };

// Null if the letter's content has not arrived, or if the letter is no longer in the box.
static const MailInfo* contentOf(uint64_t mailId) {
    const auto mail = G::mailInfoMap.find(mailId);
    return mail == G::mailInfoMap.end() || !G::mailIdTypesMap.contains(mailId) ? nullptr : &mail->second;
}

CCMailListPanel::CCMailListPanel(int kind, CCMailInfoPanel* infoPanel, CCMailReplyPanel* replyPanel)
    : m_kind(kind), m_infoPanel(infoPanel), m_replyPanel(replyPanel) {
    CCSprite* background = addSprite(this, "UI/a/a234.png", {}, BottomLeft);
    m_emptyLabel = addLabel(background, game_str("dialog.mail.text1"), middle(background), White, 20);
    m_menu = add(this, make<MyMenuNotPass>());
    for (int i = 0; i < int(m_rows.size()); ++i) addRow(i);

    for (const auto& [tag, icon, y] : {std::tuple(PreviousPage, "d360.png", 310.f), {NextPage, "d361.png", 130.f}}) {
        withIcon(addTextBtn(m_menu, {tag, "c56", "", {426, y}}), icon);
    }
    m_pageLabel = add(this, make<CCLabelBMFont>("", "fonts/arial16.fnt"), {426, 220});
    addTextBtn(m_menu, {Delete, "c48", "dialog.mail.delete", {106, 35}});
    addTextBtn(m_menu, {DeleteAll, "c48", "dialog.mail.alldelete", {226, 35}});
    if (G::mainLevel() >= CCMailReplyPanel::LevelNeeded)
        addTextBtn(m_menu, {Write, "c47", "dialog.mail.new", {348, 35}});

    await({S_2_C_NEW_MAIL}, &CCMailListPanel::loadMailInfos, EachTime);
    // Update the page whenever a new list arrives. For example, the game requests one at each login.
    await({S_2_C_MAILLIST_ID}, &CCMailListPanel::loadMailInfos, EachTime);
    await({S_2_C_DELMAIL_RES}, &CCMailListPanel::loadMailInfos, EachTime);
    loadMailInfos();
}

void CCMailListPanel::addRow(int number) {
    Row& row = m_rows[size_t(number)];
    const float y = 365 - 67 * float(number);
    row.item = addTextBtn(m_menu, {FirstRow + number, {"UI/a/a229.png", "UI/a/a229.png"}, "", {226, y}});
    row.highlight = addSpriteFrame(row.item, "d604.png", middle(row.item));
    row.readMark = addSpriteFrame(row.item, "d334.png", {28, middle(row.item).y});
    row.readLabel = addLabel(row.readMark, "", {middle(row.readMark).x, 35});
    row.title = addLabel(row.item, "", {55, 48}, Yellow, AlignLeft);
    row.date = addLabel(row.item, "", {270, 48}, {255, 102, 0});
    row.preview = addLabel(row.item, "", {55, 20}, White, AlignLeft);
    row.checkBox = addCheckBox(*this, m_menu, {FirstCheckBox + number, "c206", "", {28, y}});
}

void CCMailListPanel::OnClick(int tag) {
    switch (tag) {
        case Delete: return askToDelete();
        case DeleteAll: return askToDeleteAll();
        case Write: return m_replyPanel->open();
        case PreviousPage:
        case NextPage: return turnPage(tag == NextPage ? 1 : -1);
    }
    if (tag < FirstCheckBox) {
        // If the player is writing a letter, a tap or double tap only closes the keyboard. Otherwise his letter would
        // be lost.
        Keyboard& keyboard = Keyboard::shared();
        if (keyboard.field()) return keyboard.detach(keyboard.field());
        if (m_replyPanel->isVisible() && isSecondTap()) return;
        return openMail(tag - FirstRow);
    }
    Row& row = m_rows[size_t(tag - FirstCheckBox)];
    if (!m_ticked.erase(row.mailId)) m_ticked.insert(row.mailId);
    tick(row.checkBox, m_ticked.contains(row.mailId));
}
void CCMailListPanel::turnPage(int by) {
    const int page = std::clamp(m_page + by, 1, m_pageCount);
    if (page != m_page) {
        m_page = page;
        m_ticked.clear();
        m_openedMail = 0;
        m_infoPanel->clearInfos();
        for (Row& row : m_rows) fill(row, 0);  // clears the rows now, in case the new page never arrives
    }
    loadMailInfos();
}
void CCMailListPanel::openMailTo(const std::string& name) {
    m_replyPanel->open();
    m_replyPanel->reply(name, "");
}

// Returns the ids of the letters on the current page. If the list has become so short that this page no longer exists,
// goes to the last page. Also updates the label with the page number.
std::vector<uint64_t> CCMailListPanel::correctPageAndListMails() {
    std::vector<uint64_t> mails;
    for (const MailIdTypes* mail : G::mailIdTypes)
        if (m_kind == AllKinds || m_kind == mail->kind) mails.push_back(mail->id);
    const int perPage = int(m_rows.size());
    m_pageCount = std::max(1, (int(mails.size()) + perPage - 1) / perPage);
    m_page = std::clamp(m_page, 1, m_pageCount);
    m_pageLabel->setString(std::to_string(m_page) + "/" + std::to_string(m_pageCount));
    const auto first = mails.begin() + (m_page - 1) * perPage;
    return {first, mails.end() - first > perPage ? first + perPage : mails.end()};
}
void CCMailListPanel::loadMailInfos() {
    Packet_C2S_RecvMail wanted;
    for (uint64_t id : correctPageAndListMails())
        if (!contentOf(id)) wanted.ids[wanted.count++] = id;
    if (wanted.count == 0) return updatePageInfo();
    request(wanted, {S_2_C_MAIL_END}, &CCMailListPanel::updatePageInfo);
}

void CCMailListPanel::updatePageInfo() {
    std::vector<uint64_t> mails = correctPageAndListMails();
    m_emptyLabel->setVisible(mails.empty());
    const auto isMissing = [](uint64_t id) { return !contentOf(id); };
    if (const auto late = std::ranges::find_if(mails, isMissing); late != mails.end())
        when([id = *late] { return contentOf(id) != nullptr; }, &CCMailListPanel::updatePageInfo, Quietly);
    std::erase_if(mails, isMissing);
    std::erase_if(m_ticked, isMissing);

    // Don't close a letter that has only moved. A new letter may move it down, or to the next page.
    if (!contentOf(m_openedMail)) {
        m_openedMail = 0;
        m_infoPanel->clearInfos();
    }
    mails.resize(m_rows.size());
    for (size_t i = 0; i < m_rows.size(); ++i) fill(m_rows[i], mails[i]);
    if (!m_openedMail && !m_replyPanel->isVisible()) openMail(m_autoOpenRow);
}

static std::string dateOf(const MailInfo& mail) {
    return std::to_string(mail.year) + CCDataUitls::getSeasonStr(mail.season) + " " +
           CCDataUitls::getTimeHourStr(int32_t(mail.sendTime));
}
void CCMailListPanel::fill(Row& row, uint64_t mailId) {
    row.mailId = mailId;
    const MailInfo* mail = contentOf(mailId);
    show(row.item, mail);
    show(row.checkBox, mail);
    if (!mail) return;
    static constexpr const char* kinds[] = {"dialog.mail.type.player", "dialog.mail.type.sys",
                                            "dialog.mail.type.battle", "dialog.mail.type.sys"};
    const std::string kind = mail->kind < std::size(kinds) ? game_str(kinds[mail->kind]) : "";
    row.readMark->setDisplayFrame(makeSprite(mail->readFlag ? "d334.png" : "d333.png")->displayFrame());
    row.readLabel->setString(game_str(mail->readFlag ? "dialog.mail.readed" : "dialog.mail.notRead"));
    row.readLabel->setColor(mail->readFlag ? White : Straw);
    row.title->setString("[" + kind + "] " + CCDataTools::substr(mail->title, 0, 6));
    row.preview->setString(CCDataTools::substr(mail->content, 0, 16));
    row.date->setString(dateOf(*mail));
    tick(row.checkBox, m_ticked.contains(mail->id));
    row.highlight->setVisible(mail->id == m_openedMail);
}

void CCMailListPanel::openMail(int number) {
    const uint64_t id = m_rows[size_t(number)].mailId;
    if (!contentOf(id)) return;  // the row of a deleted mail stays until the page has been filled again
    MailInfo& mail = G::mailInfoMap.at(id);
    m_openedMail = id;
    m_replyPanel->close();
    m_infoPanel->updateInfo(id);
    if (!mail.readFlag) {
        send(Packet_C2S_ReadMail{id});
        mail.readFlag = 1;
        m_autoOpenRow = number;
    }
    for (Row& row : m_rows) fill(row, row.mailId);
}

void CCMailListPanel::askToDelete() {
    std::vector<uint64_t> ids(m_ticked.begin(), m_ticked.end());
    if (ids.empty() && m_openedMail) ids = {m_openedMail};
    const auto stillHolds = [](uint64_t id) {
        const MailInfo* mail = contentOf(id);
        return mail && mail->stillHolds();
    };
    if (std::ranges::any_of(ids, stillHolds)) return refuse("dialog.mail.error4");
    ask(
        game_str("dialog.mail.text5"), [this, ids] { deleteMails(ids); }, 60);
}
void CCMailListPanel::askToDeleteAll() {
    ask(
        game_str("dialog.mail.text6"),
        [this] {
            G::delMailType = m_kind;
            // The server keeps letters with attachments that the player can still take. The game doesn't always know
            // which letters have any, so request the list.
            request(Packet_C2S_DelAllMail{int8_t(m_kind)}, {S_2_C_DELMAIL_RES},
                    [this] { request(Packet_C2S_MailInfo(), {S_2_C_MAILLIST_ID}); });
        },
        60);
}
void CCMailListPanel::deleteMails(const std::vector<uint64_t>& ids) {
    for (uint64_t id : ids)
        request(Packet_C2S_DelMail{id}, {S_2_C_DELMAIL_RES}, [this, id] {
            // If the game still has the letter, the server has refused to delete it. Perhaps the server no longer has
            // the letter, so request the list.
            if (contentOf(id)) request(Packet_C2S_MailInfo(), {S_2_C_MAILLIST_ID});
        });
}
