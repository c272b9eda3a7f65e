/*
 * Shows one letter with its attachments and the buttons to take, copy and reply. updateInfo()
 * copies what it needs from G::mailInfoMap, and m_mailId remembers which letter is open, with 0
 * for none. Button presses arrive in OnClick() by their tag. Taking a reward only sends a request;
 * the replies awaited in the constructor then update the button and, where a list is connected,
 * delete the letter.
 */
#include "features/mail/CCMailInfoPanel.h"

#include "app/CCGameSysTools.h"
#include "features/mail/CCMailListPanel.h"
#include "features/mail/CCMailReplyPanel.h"
#include "features/mail/RewardList.h"
#include "state/mail.h"
#include "ui/CCNoticeLayer.h"
#include "ui/Lists.h"

using namespace Protocol;

CCMailInfoPanel::CCMailInfoPanel() : m_background(addSprite(this, "UI/a/a235.png", {}, BottomLeft)) {
    const float middle = m_background->getContentSize().width / 2;
    CCSprite* header = addSprite(this, "UI/a/a230.png", {middle, 365});
    addLabel(header, game_str("dialog.mail.sendPlayer"), {40, 42}, Yellow);
    addLabel(header, game_str("dialog.mail.title"), {40, 19});
    m_senderLabel = addLabel(header, "", {78, 42}, Yellow, AlignLeft);
    m_titleLabel = addLabel(header, "", {78, 19}, White, AlignLeft);
    m_bodyFrame = addSprite(this, "UI/a/a231.png", {middle, 170});

    m_menu = add(this, make<MyMenuNotPass>(), {}, 2);
    m_takeButton = addTextBtn(m_menu, {Take, "c65", "dialog.mail.text10", {middle - 70, 40}, Cream});
    m_replyButton = addTextBtn(m_menu, {Reply, "c48", "dialog.mail.text2", {middle - 50, 40}, Cream});
    addTextBtn(m_menu, {Copy, "c65", "dialog.gift.text4", {middle + 70, 40}, Cream});
    setTouchEnabled(true);
    // Both waits last as long as the panel, so menuGetReward() needs no callback of its own. A new
    // mail list can also change whether the open letter still holds something.
    await({S_2_C_GET_REWARD_REPLY}, &CCMailInfoPanel::rewardTaken, EachTime);
    await({S_2_C_MAILLIST_ID}, &CCMailInfoPanel::showTakeButton, EachTime);
    // Must come after the labels and buttons are created, since it changes them without a check.
    clearInfos();
}

// Returns the panel to the state without a letter. With the id 0, showTakeButton() finds no letter
// and keeps the button hidden.
void CCMailInfoPanel::clearInfos() {
    m_mailId = 0;
    m_mailContent.clear();
    m_links.clear();
    m_senderLabel->setString("");
    m_titleLabel->setString("");
    show(m_takeButton, false);
    show(m_replyButton, false);
    discard(m_content);
    discard(m_linkPopup);
}

void CCMailInfoPanel::updateInfo(uint64_t mailId) {
    const auto known = G::mailInfoMap.find(mailId);
    // Checked before clearInfos(), so an unknown id leaves the letter that is open untouched.
    if (known == G::mailInfoMap.end()) return;
    const MailInfo& mail = known->second;
    clearInfos();
    m_mailId = mailId;
    m_mailContent = mail.content;
    m_sender = mail.sender;
    m_senderLabel->setString(oneLine(mail.sender));
    m_titleLabel->setString(mail.title);
    for (const std::string& text : mail.links)
        if (const MailLink link = readMailLink(text); !link.caption.empty()) m_links.push_back(link);
    showTakeButton();
    // Only letters from players can be answered, and only from the level that the reply panel asks
    // for.
    show(m_replyButton, mail.kind == MailInfo::Player && G::mainLevel() >= CCMailReplyPanel::LevelNeeded);

    m_content = addListTo(m_bodyFrame, make<RewardList>(mail.content, mail.reward), {490, 30}, {285, 290});
}

void CCMailInfoPanel::OnClick(int tag) {
    switch (tag) {
        case Take: return menuGetReward();
        case Copy: return menuCopyCallback();
        case Reply: m_replyPanel->open(); return m_replyPanel->reply(m_sender, m_titleLabel->getString());
        // Tags from FirstLink on stand for links: FirstLink + 2 is m_links[2]. The link is copied,
        // because a reference would dangle if following it led to clearInfos(), which empties
        // m_links.
        default: return follow(MailLink(m_links[size_t(tag - FirstLink)]));
    }
}
void CCMailInfoPanel::menuCopyCallback() {
    CCGameSysTools::setInfo("saveClipInfo", m_mailContent);
    toast(game_str("dialog.gift.text8"), Leaf, {400, 320});
}

void CCMailInfoPanel::menuGetReward() { request(Packet_C2S_MailReward{m_mailId}, {S_2_C_GET_REWARD_REPLY}); }
void CCMailInfoPanel::showTakeButton() {
    // Looks the letter up again each time instead of keeping a pointer, as its entry may have
    // changed or gone since it was opened.
    const auto mail = G::mailInfoMap.find(m_mailId);
    show(m_takeButton, mail != G::mailInfoMap.end() && mail->second.stillHolds());
}
void CCMailInfoPanel::rewardTaken() {
    // Uses the id from the reply and not m_mailId, because the player may have opened another
    // letter in the meantime.
    const auto& [mailId, result] = G::s_mailRewardReply;
    const auto content = G::mailInfoMap.find(mailId);
    if (content == G::mailInfoMap.end()) return;
    // If the server refuses, an earlier request may have taken the attachments. So reload the list.
    if (result != 1) return request(Packet_C2S_MailInfo(), {S_2_C_MAILLIST_ID});
    // Announces each attachment on its own. Those without a name are skipped.
    for (const Reward& reward : mailRewards(content->second.reward))
        if (!reward.name.empty())
            CCNoticeLayer::sharedNoticeLayer()->showExchangeOrangeMsg(game_str("lucydial.getreward"), reward.caption(),
                                                                      "0xffffff", "0xffff00", {360, 200});
    showTakeButton();
    // The list is null in the tabs that didn't connect it. There the letter stays, and only the
    // button is updated.
    if (m_mailListPanel) m_mailListPanel->deleteMails({mailId});
}
