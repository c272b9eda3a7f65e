/*
 * Builds two lists of channels that open and close with a button. The base class holds the buttons
 * and uses the visibility of m_background as the record of whether the list is open. CChatDialog1
 * passes the selected channel to a callback and closes, while CChatDialog2 changes
 * G::disabledChatTypes and stays open. In both, OnClick() tells the toggle button from the
 * channels by its tag.
 */
#include "features/chat/ChannelLists.h"

#include <algorithm>

#include "engine/liesOn.h"
#include "state/chat.h"

ChannelList::ChannelList(const std::string& background, CCPoint at, float stretch)
    : m_menu(add(this, make<MyMenuNotPass>(), {}, 2)), m_background(addSprite(this, background, at, BottomLeft, 1)) {
    m_background->setScaleY(stretch);
    m_background->setVisible(false);
    setTouchEnabled(true);
}
void ChannelList::addChannel(const Frames& frames, const ChatChannel& channel, CCPoint at) {
    CCMenuItem* button = addTextBtn(m_menu, {channel.id, frames, channel.key, at, channel.color});
    button->setAnchorPoint(BottomLeft);
    // Hidden like the background, because toggle() gives both the same state.
    button->setVisible(false);
    m_buttons.push_back(button);
}
void ChannelList::toggle() {
    const bool opens = !m_background->isVisible();
    m_background->setVisible(opens);
    for (CCMenuItem* button : m_buttons) button->setVisible(opens);
}
void ChannelList::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, true); }
bool ChannelList::ccTouchBegan(CCTouch* touch) {
    // A closed list refuses the touch, so that it can reach what lies below.
    return m_background->isShown() && liesOn(m_background, touch->getLocation());
}

// Must agree with the condition for Power in ChatChannel::open(), because the backgrounds are
// stretched and placed for that additional row.
static bool hasPower(bool isOnBattlefield) { return !isOnBattlefield && ChatChannel::isPowerOpen(); }

CChatDialog1::CChatDialog1(bool isOnBattlefield, Callback<int> chosen)
    : ChannelList("UI/a/a237.png", {10, 8}, hasPower(isOnBattlefield) ? 1.15f : 1), m_chosen(std::move(chosen)) {
    const std::vector<const ChatChannel*> channels = ChatChannel::open(isOnBattlefield);
    // The loop subtracts 55 before it places a button. Five channels stand from 282 down to 62,
    // and six from 337 down to 62, so the list grows upwards.
    float y = 62 + 55 * float(channels.size());
    for (const ChatChannel* channel : channels) addChannel({"c47", 3}, *channel, {12, y -= 55});
    CCMenuItem* toggle = addTextBtn(m_menu, {ToggleButton, "c47", "", {12, 9}});
    toggle->setAnchorPoint(BottomLeft);
    addSpriteFrame(toggle, "d607.png", middle(toggle) - CCPoint{40, 5}, BottomLeft);
    m_caption = getTextBtnLabel(toggle);
}
void CChatDialog1::OnClick(int tag) {
    if (tag == ToggleButton)
        toggle();
    else
        choose(tag);
}
// Also called from outside, by CCChatDialog::speakTo(). An unknown number changes nothing.
void CChatDialog1::choose(int id) {
    const ChatChannel* channel = ChatChannel::find(id);
    if (!channel) return;
    // Test this first, because toggle() would open a closed list.
    if (m_background->isVisible()) toggle();
    m_caption->setString(channel->name());
    m_caption->setColor(channel->color);
    m_chosen(id);
}

CChatDialog2::CChatDialog2(bool isOnBattlefield)
    : ChannelList("UI/a/a238.png", {646, hasPower(isOnBattlefield) ? 58.f : 104.f},
                  hasPower(isOnBattlefield) ? 1.3f : 1.15f) {
    std::vector<const ChatChannel*> channels = ChatChannel::open(isOnBattlefield);
    static constexpr ChatChannel others{OtherServers, "chat.crossserver", {0, 255, 0}};
    // Needs at least five channels, which open() always returns. The new entry comes after the
    // fifth, and so before Power.
    channels.insert(channels.begin() + 5, &others);
    // The first button is at 370. The last of six is at 110, and the last of seven at 58.
    float y = 370 + 52;
    for (const ChatChannel* channel : channels) {
        addChannel("c207", *channel, {650, y -= 52});
        CCMenuItem* button = m_buttons.back();
        // The tick is a child of the button, so it disappears with it when the list closes.
        addSpriteFrame(button, "d608.png", middle(button) - CCPoint{50, 10}, BottomLeft, 10)->setTag(TickTag);
    }
    CCMenuItem* toggle = addTextBtn(m_menu, {ToggleButton, "c208", "", {665, 432}});
    toggle->setAnchorPoint(BottomLeft);
    addSpriteFrame(toggle, "d605.png", middle(toggle) - CCPoint{12, 8}, BottomLeft);
    showTicks();
}
void CChatDialog2::showTicks() {
    for (CCMenuItem* button : m_buttons)
        button->getChildByTag(TickTag)->setVisible(std::ranges::count(G::disabledChatTypes, button->getTag()) > 0);
}
void CChatDialog2::OnClick(int tag) {
    if (tag == ToggleButton) return toggle();
    // If nothing was erased, the channel was on and is now switched off. With {3}, a tap on 3
    // leaves {}, and a tap on 4 leaves {3, 4}.
    if (std::erase(G::disabledChatTypes, tag) == 0) G::disabledChatTypes.push_back(tag);
    showTicks();
}
