// The part of CCChatDialog that sends the player's messages.
#include "features/chat/CCChatDialog.h"
#include "features/chat/ChannelLists.h"
#include "features/chat/ChatEmojiLayer.h"
#include "state/character.h"
#include "state/chat.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/TextFieldTTFDefaultTest.h"

void CCChatDialog::addInput() {
    m_wideInputBack = addSprite(this, "UI/a/a239.png", {128, 15}, BottomLeft, 1);
    m_narrowInputBack = addSprite(this, "UI/a/a239_1.png", {128, 15}, BottomLeft, 2);
    const auto addField = [&](int width, int most) {
        const CCRect touchArea{130, 20, float(width), 38};
        return addTextField(this,
                            {.at = {135, 20}, .touchArea = touchArea, .anchor = BottomLeft, .size = 24, .most = most},
                            nullptr, 5);
    };
    m_messageField = addField(538, 200);
    m_nameField = addField(93, 9);
    m_nameField->getField()->setWindow({0, 0, 83, 40});

    CCMenuItem* send = addTextBtn(m_menu, {0, {"c48_1.png", "c48_2.png", "c47_3.png"}, "chat.send", {675, 10}},
                                  {this, &CCChatDialog::menuSendCallBack});
    send->setAnchorPoint(BottomLeft);
    addSpriteFrame(send, "d606.png", middle(send) - CCPoint{45, 8}, BottomLeft);
    addTextBtn(m_menu, {0, "c304", "", {645, 38}}, {this, &CCChatDialog::menuEmojiCallback});

    m_sendChannelMenu =
        add(this, make<CChatDialog1>(m_isOnBattlefield, Callback<int>(this, &CCChatDialog::channelChosen)), {}, 200);
    add(this, make<CChatDialog2>(m_isOnBattlefield), {-60, 0}, 201);

    constexpr int levelForAll = 40;
    if (G::mainLevel() >= levelForAll) G::chatType = ChatChannel::World;
    m_sendChannelMenu->choose(lastChannel());
}

// The next chat may open outside a battlefield, where the channels Battlefield and Camp don't exist. So `G::chatType`
// stores Area or Private in their place.
void CCChatDialog::channelChosen(int channel) {
    m_sendChannel = channel;
    G::chatType = channel == ChatChannel::Battlefield ? int(ChatChannel::Area)
                  : channel == ChatChannel::Camp      ? int(ChatChannel::Private)
                                                      : channel;
    const bool isPrivate = channel == ChatChannel::Private;
    m_wideInputBack->setVisible(!isPrivate);
    m_narrowInputBack->setVisible(isPrivate);
    m_nameField->setVisible(isPrivate);

    const float left = isPrivate ? 98 : 0;
    for (TextFieldTTFDefaultTest* field : {m_messageField, m_nameField}) field->onClickTrackNode(false);
    m_messageField->place({135 + left, 20}, BottomLeft, {130 + left, 20, 538 - left, 38});
    m_messageField->getField()->setWindow({0, 0, 518 - left, 40});
}
int CCChatDialog::lastChannel() const {
    const int place = G::chatType;
    if (!m_isOnBattlefield) return place;
    return place == ChatChannel::Area      ? int(ChatChannel::Battlefield)
           : place == ChatChannel::Private ? int(ChatChannel::Camp)
                                           : place;
}

// Returns null if the player can send to this channel. Otherwise returns the key of a text that explains why not, or ""
// to show nothing.
const char* CCChatDialog::refusal(int channel) const {
    const auto& player = G::charInfo;
    const int level = G::mainLevel();
    switch (channel) {
        case ChatChannel::World: return level >= 40 || G::s_isInstructor ? nullptr : "chat.allTypeDisable";
        case ChatChannel::Country:
            if (player.country == 0) return "notice.fighting.text8";
            return level >= 20 ? nullptr : "chat.allTypeDisable1";
        case ChatChannel::Legion: return player.legionState != 0 ? nullptr : "";
        case ChatChannel::Private: return CCDataTools::trim(m_nameField->getText()).empty() ? "" : nullptr;
        default: return nullptr;
    }
}

// Replaces the names of emoticons by their codes: "[Joy]" becomes "&10".
static std::string checkChatMsg(std::string text) {
    for (int emoji = 1; emoji <= ChatEmojiLayer::Count; ++emoji)
        if (const std::string mark = ChatEmojiLayer::markOf(emoji); !mark.empty())
            CCDataTools::replaceStr(text, mark, "&" + to_str(emoji + 9));
    return text;
}

void CCChatDialog::menuSendCallBack(CCObject*) {
    const std::string text = m_messageField->getText();
    if ((!m_canSend && !G::s_isInstructor) || CCDataTools::trim(text).empty()) return;
    const int channel = m_sendChannel;
    if (const char* why = refusal(channel)) {
        if (*why) refuse(why);
        return;
    }
    Protocol::Packet_C2S_ChatMsg message;
    message.channel = uint8_t(channel);
    if (channel == ChatChannel::Private) message.receiverName = PlayerName(m_nameField->getText());
    message.contentCount = 1;
    message.content = {1, checkChatMsg(text).substr(0, 900)};
    Protocol::send(message);

    m_messageField->setText("");
    m_canSend = false;
    scheduleOnce(&CCChatDialog::setSendFlag, 1);
}

void CCChatDialog::menuEmojiCallback(CCObject*) {
    const auto chosen = [this](const std::string& mark) { m_messageField->setText(m_messageField->getText() + mark); };
    add(this, make<ChatEmojiLayer>(chosen), {}, 110);
}
