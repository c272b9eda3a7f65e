#include "features/chat/ChatEmojiLayer.h"

#include "config/numberedKey.h"

static std::string nameOf(int emoji) { return game_str(numberedKey("chat.emoji.text%d", emoji)); }

std::string ChatEmojiLayer::markOf(int emoji) {
    const std::string name = nameOf(emoji);
    return name.empty() ? "" : "[" + name + "]";
}

ChatEmojiLayer::ChatEmojiLayer(Callback<const std::string&> chosen) : m_chosen(std::move(chosen)) {
    setTouchEnabled(true);
    CCMenu* menu = add(addSprite(this, "UI/a/a612.png", {315, 70}, BottomLeft), make<MyMenuNotPass>());
    for (int i = 0; i < Count; ++i)
        addLabelBtn(menu, i + 1, nameOf(i + 1), {float(40 + 80 * (i % 6)), float(270 - 70 * (i / 6))}, {255, 255, 160},
                    25);
}
void ChatEmojiLayer::OnClick(int emoji) {
    m_chosen(markOf(emoji));
    removeFromParent();
}
void ChatEmojiLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, true); }
// Ignore the second tap of a double tap on the button that has opened the panel. Otherwise the panel would close at
// once.
bool ChatEmojiLayer::ccTouchBegan(CCTouch* touch) {
    m_closes = !touch->isSecondTap();
    return true;
}
void ChatEmojiLayer::ccTouchEnded(CCTouch*) {
    if (m_closes) removeFromParent();
}
