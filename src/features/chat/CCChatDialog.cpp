/*
 * Fills the chat window's lists from a queue and shows one list at a time. The constructor builds
 * a tab and a scroll panel for each open channel and copies the stored messages into m_unread.
 * Later hear() appends new messages and readNext() takes them from the front, so old and new ones
 * stay in order. loadSingleMsg() builds a separate node for each list that shows a message. A tap
 * on a spoken line leads to speakTo(), and links in other lines go to menuLinkCallback().
 */
#include "features/chat/CCChatDialog.h"

#include "engine/Notifications.h"
#include "features/chat/ChannelLists.h"
#include "features/chat/ChatLine.h"
#include "features/chat/ChatScrollPanel.h"
#include "features/city_battle/CityEnterScene.h"
#include "features/economy/ResStorageItemInfoPanel.h"
#include "features/general_panels/CCGeneralInfoPanel.h"
#include "features/items/ItemInfoPanel.h"
#include "state/chat.h"
#include "ui/BlockTouchLayer.h"
#include "ui/CCProgress.h"
#include "ui/ChatEmoji.h"
#include "ui/ChatSprite.h"
#include "ui/TextFieldTTFDefaultTest.h"

static const Opens<CCChatDialog> NAMELESS{[] { addToScene(make<CCChatDialog>(false), 55); }};

CCChatDialog::CCChatDialog(bool isOnBattlefield)
    : m_isOnBattlefield(isOnBattlefield), m_unread(G::chatMsgs.begin(), G::chatMsgs.end()) {
    addSprite(this, "UI/a/a236.png", {400, 240});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 110);
    addTextBtn(m_menu, {0, "c52", "", {769, 449}}, {this, &CCChatDialog::menuCloseCallback});

    float x = 12;
    const std::vector<const ChatChannel*> channels = ChatChannel::open(isOnBattlefield);
    for (const ChatChannel* channel : channels) {
        // The channel's id is both the key of its list and the tag of its tab. OnClick() relies on
        // this to switch the two together.
        m_lists[channel->id] = add(this, make<ChatScrollPanel>(), {}, 100);
        addTextBtn(
            m_menu,
            {channel->id, {"c200_1.png", "c201_1.png", "c201_1.png"}, channel->key, {x, 430}, channel->color, 22})
            ->setAnchorPoint(BottomLeft);
        // Five tabs stand at x = 12, 120, 228, 336 and 444, and a sixth at 552.
        x += 108;
    }
    OnClick(ChatChannel::World);
    addCards();
    addInput();

    if (!m_unread.empty()) {
        CCProgress::openProgress();
        m_isLoading = true;
    }
    Notifications::shared().add(this, "chatMsg", {this, &CCChatDialog::hear});
    schedule(&CCChatDialog::readNext);
}
// Hide the buttons of the city battle's lobby. Otherwise they would take the touches of this window.
void CCChatDialog::onEnter() {
    Dialog::onEnter();
    CityEnterScene::showBattleMenu(false);
}
void CCChatDialog::onExit() {
    Dialog::onExit();
    CityEnterScene::showBattleMenu(true);
    // The window may be closed while its messages are still loading. Close the wait indicator, too.
    if (std::exchange(m_isLoading, false)) CCProgress::closeProgress(dynamic_cast<CCScene*>(getParent()));
}

void CCChatDialog::addCards() {
    // The lists lie at 100, this blocker at 104, the cards at 105 and m_menu at 110. So a card
    // covers the messages, while its close button, which belongs to m_menu, stays on top.
    m_cardBack = add(this, make<BlockTouchLayer>(ccColor4B{}, CCRect{470, 55, 260, 365}), {}, 104);
    m_itemCard = add(this, make<ItemInfoPanel>(), {570, 60}, 105);
    m_itemCard->setIsShopUse(true);
    m_stoneCard = add(this, make<ResStorageItemInfoPanel>(), {570, 60}, 105);
    m_generalCard = add(this, make<CCGeneralInfoPanel>(), {570, 60}, 105);
    m_cardCloseButton = addTextBtn(m_menu, {0, "c52", "", {640, 415}}, {this, &CCChatDialog::menuCloseItemShowback});
    m_cardCloseButton->setScale(0.7f);
    showCard(nullptr);
}

void CCChatDialog::OnClick(int channel) {
    for (const auto& [id, list] : m_lists) {
        list->setVisible(id == channel);
        // The close buttons in this menu have the tag 0, which is also the id of System.
        // ChatChannel::open() doesn't return System, so m_lists has no entry that would find them
        // here.
        static_cast<CCMenuItem*>(m_menu->getChildByTag(id))->setEnabled(id != channel);
    }
}

// Reads only the last stored message, so a message must be stored before it is announced, and each
// needs its own announcement.
void CCChatDialog::hear(CCObject*) { m_unread.push_back(G::chatMsgs.back()); }
// Adds only one message per frame. Otherwise the window's first frame could take too long.
void CCChatDialog::readNext(float) {
    if (!m_unread.empty()) {
        loadSingleMsg(m_unread.front());
        // Remove the message only now, because loadSingleMsg() works with a reference to it.
        m_unread.pop_front();
    } else if (std::exchange(m_isLoading, false)) {
        // With three waiting messages and no new ones, the fourth call gets here.
        CCProgress::closeProgress();
    }
}

void CCChatDialog::loadSingleMsg(const Protocol::Packet_S2C_ChatMsg& message) {
    const int channel = message.channel;
    const ChatLine line(message, inBrackets(message.leadText.str()));
    // Without a speaker, the line can't be tapped to answer.
    const std::string speaker = channel == ChatChannel::System || m_isOnBattlefield ? "" : message.senderName.exact();
    m_lists[ChatChannel::World]->addContent(makeLine(line, speaker));

    const auto list = m_lists.find(channel);
    if (channel == ChatChannel::World || list == m_lists.end()) return;
    // Test this again, because the list was made when the window opened and warType may have
    // become 0 since then.
    if (channel == ChatChannel::Power && !ChatChannel::isPowerOpen()) return;
    // Lines of World to Area can be tapped in their own list. A private line can be tapped only in
    // the world list.
    list->second->addContent(makeLine(line, channel <= ChatChannel::Area ? speaker : ""));
}

// Wrapped lines are indented. Otherwise a player could make a part of his text look like somebody else's message.
CCNode* CCChatDialog::makeLine(const ChatLine& line, const std::string& speaker) {
    constexpr float size = 20, indent = 20;
    if (line.kind != ChatLine::Spoken)
        return CCDataTools::getChatSprite(line.runs, size, {this, &CCChatDialog::menuLinkCallback},
                                          ChatScrollPanel::Width, 0, line.color, indent);
    auto* label = make<CCMarkupLabel>(line.runs[0].text, size, CCSize{ChatScrollPanel::Width, 0}, AlignLeft);
    label->setColor(line.color);
    label->setIndent(indent);
    G::createChatEmoji(label);
    if (speaker.empty()) return label;

    auto* item = make<CCMenuItemLabel>(label, [this, speaker] { speakTo(speaker); });
    item->setGrows(false);
    item->setAnchorPoint(BottomLeft);
    auto* node = make<CCNode>();
    // A CCNode doesn't grow with its children, so it gets the height of the wrapped text here.
    node->setContentSize(label->getContentSize());
    node->addChild(MyMenu::menuWithItems({item}));
    return node;
}
void CCChatDialog::speakTo(const std::string& name) {
    m_sendChannelMenu->choose(ChatChannel::Private);
    m_nameField->setText(name);
}
