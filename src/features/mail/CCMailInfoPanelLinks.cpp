// The part of CCMailInfoPanel that opens the links in a letter.
#include "engine/CCAction.h"
#include "features/city/CFeudatoryInfoDialog.h"
#include "features/mail/CCMailInfoPanel.h"
#include "scenes/battle/ReportLink.h"

enum { Lord = 5, Attack = 9 };

MailLink readMailLink(const std::string& text) {
    const std::vector<std::string> fields = CCDataTools::mySplit(text, ',');
    if (fields.size() < 2) return {};
    const std::vector<std::string> head = CCDataTools::mySplit(fields[0], ':');
    if (head.size() < 2) return {};
    MailLink link{std::atoi(head[1].c_str()), fields[1].substr(fields[1].starts_with(' '))};
    const bool isName = !link.argument.empty() && link.argument.size() <= 36;  // no player's name is longer
    if (link.kind == Lord && isName) link.caption = "[" + link.argument + "]";
    if (link.kind == Attack && isName) link.caption = "[" + game_str("dialog.mail.text9") + "]";
    if ((link.kind == ReportKind::Battle || link.kind == ReportKind::GroupBattle) && ReportLink(link.argument).isValid)
        link.caption = "[" + game_str("dialog.mail.type.battle") + "]";
    return link;
}

void CCMailInfoPanel::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }

// A tap on the letter shows its links for three seconds.
bool CCMailInfoPanel::ccTouchBegan(CCTouch* touch) {
    const CCPoint at = convertToNodeSpace(touch->getLocation());
    if (!isShown() || m_links.empty() || !m_background->boundingBox().contains(at)) return false;
    if (!m_linkPopup) {
        m_linkPopup = makeLinkPopup();
    } else if (m_linkPopup->boundingBox().contains(at)) {
        return false;
    }
    // Keep the popup on the panel if the finger is near an edge.
    const auto [width, height] = m_linkPopup->getContentSize();
    const CCSize panel = m_background->getContentSize();
    m_linkPopup->setPosition(std::min(std::max(at.x, width / 2), panel.width - width / 2), std::max(at.y, height));
    m_linkPopup->stopAllActions();
    m_linkPopup->runAction(Do::sequence({Do::wait(3), Do::remove()}));
    return false;
}
CCNode* CCMailInfoPanel::makeLinkPopup() {
    constexpr float rowHeight = 35;
    auto* popup = add(this, make<CCNode>(), {}, 3);
    CCSprite* background = addSprite(popup, "UI/a/a177.png", {}, BottomLeft);
    const CCSize size{background->getContentSize().width, middle(background).y * float(m_links.size())};
    background->setScale(1, size.height / background->getContentSize().height);
    popup->setContentSize(size);
    popup->setAnchorPoint(TopMiddle);
    CCMenu* menu = add(popup, make<MyMenuNotPass>());
    float y = rowHeight * float(m_links.size() + 1) - 5;
    for (int i = 0; i < int(m_links.size()); ++i)
        addLabelBtn(menu, FirstLink + i, m_links[size_t(i)].caption, {size.width / 2, y -= rowHeight}, {255, 255, 99},
                    25);
    return popup;
}

void CCMailInfoPanel::follow(const MailLink& link) {
    switch (link.kind) {
        case Lord: addToScene(make<CFeudatoryInfoDialog>(PlayerName(link.argument)), 100); break;
        case Attack: attack(link.argument); break;
        default: ReportLink(link.argument).play(link.kind);
    }
}
