#include "engine/CCMenu.h"

#include <algorithm>
#include <cctype>

#include "engine/CCAction.h"
#include "engine/CCScrollView.h"
#include "engine/CCSprite.h"
#include "engine/lastTouch.h"
#include "engine/liesOn.h"
#include "engine/Notifications.h"
#include "engine/Sound.h"

CCMenuItem::CCMenuItem(Callback<CCObject*> pressed) : m_pressed(std::move(pressed)) { setAnchorPoint({0.5f, 0.5f}); }

void CCMenuItem::activate() {
    const Ref<CCMenuItem> alive = this;
    const auto pressed = m_pressed;  // a copy, because the callback may replace it
    if (m_enabled) pressed(this);
}

CCMenuItemSprite::CCMenuItemSprite(CCNode* normal, CCNode* selected, CCNode* disabled, Callback<CCObject*> pressed)
    : CCMenuItem(std::move(pressed)) {
    setLook(Normal, normal);
    setLook(Selected, selected);
    setLook(Disabled, disabled);
    if (normal) setContentSize(normal->getContentSize());
}

void CCMenuItemSprite::setLook(Look look, CCNode* picture) {
    removeChildByTag(look);
    if (picture) {
        picture->setAnchorPoint({0, 0});
        addChild(picture, 0, look);
        // Move the other children back above the new picture. Otherwise it would cover captions and badges.
        for (CCNode* other : std::vector(getChildren()))
            if (other != picture && other->getZOrder() == 0) reorderChild(other, 0);
    }
    showLook();
}

void CCMenuItemSprite::showLook() {
    const Look wanted = !isEnabled() ? Disabled : isSelected() ? Selected : Normal;
    const Look shown = getLook(wanted) ? wanted : Normal;
    for (Look look : {Normal, Selected, Disabled})
        if (CCNode* picture = getLook(look)) picture->setVisible(look == shown);
}
void CCMenuItemSprite::selected() {
    CCMenuItem::selected();
    showLook();
}
void CCMenuItemSprite::unselected() {
    CCMenuItem::unselected();
    showLook();
}
void CCMenuItemSprite::setEnabled(bool enabled) {
    CCMenuItem::setEnabled(enabled);
    showLook();
}
void CCMenuItemSprite::setOpacity(uint8_t opacity) {
    CCMenuItem::setOpacity(opacity);
    for (Look look : {Normal, Selected, Disabled})
        if (CCNode* picture = getLook(look)) picture->setOpacity(opacity);
}
void CCMenuItemSprite::setColor(ccColor3B color) {
    CCMenuItem::setColor(color);
    for (Look look : {Normal, Selected, Disabled})
        if (CCNode* picture = getLook(look)) picture->setColor(color);
}
std::string CCMenuItemSprite::pictureName() const {
    const CCNode* normal = getLook(Normal);
    return normal ? normal->pictureName() : "";
}

CCMenuItemLabel::CCMenuItemLabel(CCNode* label, Callback<CCObject*> pressed)
    : CCMenuItem(std::move(pressed)), m_label(label) {
    if (!label) return;
    label->setAnchorPoint({0, 0});
    setContentSize(label->getContentSize());
    addChild(label);
}
void CCMenuItemLabel::growTo(float factor) {
    constexpr int growing = 120100;
    if (!m_grows) return;
    if (!getActionByTag(growing) && factor > 1) m_plainX = getScaleX(), m_plainY = getScaleY();
    stopActionByTag(growing);
    runAction(Do::scaleTo(0.1f, m_plainX * factor, m_plainY * factor))->setTag(growing);
}
void CCMenuItemLabel::selected() {
    if (!isSelected()) growTo(1.2f);
    CCMenuItem::selected();
}
void CCMenuItemLabel::unselected() {
    if (isSelected()) growTo(1);
    CCMenuItem::unselected();
}

CCMenu::CCMenu(std::initializer_list<CCMenuItem*> items, int priority, bool swallows)
    : m_priority(priority), m_swallows(swallows) {
    setTouchEnabled(true);
    for (CCMenuItem* item : items) addChild(item);
}

void CCMenu::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, m_priority, m_swallows); }

void CCMenu::forgetTouches() {
    track(nullptr);
    m_tracking = false;
}

CCMenuItem* CCMenu::itemAt(CCTouch* touch) const {
    const auto& children = getChildren();
    for (size_t i = children.size(); i-- > 0;) {
        auto* item = dynamic_cast<CCMenuItem*>(children[i]);
        if (!item || !item->isVisible() || !item->isEnabled()) continue;
        if (liesOn(item, touch->getLocation())) return item;
    }
    return nullptr;
}

void CCMenu::track(CCMenuItem* item) {
    if (item == m_tracked) return;
    removeHighlight();
    m_tracked = item;
    if (!item) return;
    m_wasHighlighted = item->isSelected();
    item->selected();
}
void CCMenu::removeHighlight() {
    if (m_tracked && !m_wasHighlighted) m_tracked->unselected();
}

// True if the child is part of the look that `lookOf` describes. These aren't, because they change while the button
// stays the same. Otherwise the button would ignore quick taps:
// - the frame around the chosen item, which appears with the first half of a double tap
// - animated sprites
static bool isPartOfLook(const CCNode* child) {
    const int tag = child->getTag();
    const bool isItsPicture = dynamic_cast<const CCMenuItemSprite*>(child->getParent()) &&
                              tag >= CCMenuItemSprite::Normal && tag <= CCMenuItemSprite::Disabled;
    const bool isAnimated = dynamic_cast<const CCSprite*>(child) && child->runningActions();
    return !isAnimated && (isItsPicture || (child->isVisible() && tag != CCMenuItem::FrameTag));
}
static std::string lookOf(const CCNode* node, bool withNumbers = true) {
    std::string look = node->shownText();
    if (!withNumbers) std::erase_if(look, [](unsigned char letter) { return std::isdigit(letter); });
    look += '|';
    // Menu items repeat the picture of one of their children.
    if (dynamic_cast<const CCSprite*>(node)) look += node->pictureName();
    for (const CCNode* child : node->getChildren())
        if (isPartOfLook(child)) look += lookOf(child, withNumbers);
    return look;
}
// A button that the player has just pressed, and how it looked when he pressed it.
struct Pressed {
    Weak<CCMenuItem> item;
    std::string look, lookWithoutNumbers;

    bool isThere() const { return item && item->isRunning() && item->isShown(); }
    bool hasChanged() const { return !isThere() || lookOf(item.get()) != look; }
};
static struct {
    LastTouch touch;
    std::vector<Pressed> items;  // one tap can press several items, because some menus don't swallow it
} s_pressed;
// True if the touch was meant for the button that the player pressed last. Since then, another button may have appeared
// in the same place, or a dialog may have opened over it. The new button must ignore these touches:
// - the second tap of a double tap, if the new button looks different from the old one
// - further quick taps, if the buttons differ in more than their numbers
// - any touch in this place within 0.25 s after a box has opened or a wait for the server has ended, if the buttons
//   differ in more than their numbers
static bool isForTheFormer(const CCTouch* touch, const CCMenuItem* item) {
    const auto& pressed = s_pressed.items;
    if (pressed.empty() || !s_pressed.touch.isAt(touch) || !isTooSoon(touch)) return false;
    const bool isSecond = touch->isSecondTap() && lastTouch().when == s_pressed.touch.when;
    const bool wasPressed = std::ranges::count(pressed, item, [](const Pressed& one) { return one.item.get(); });
    // If the pressed button is still there, its neighbours aren't new, even if it has changed, like a check box.
    const bool isNeighbour = pressed.back().isThere() && !liesOn(item, s_pressed.touch.at);
    if (wasPressed ? !pressed.back().hasChanged() : isNeighbour) return false;
    return std::ranges::none_of(pressed, [isSecond, look = lookOf(item, isSecond)](const Pressed& one) {
        return look == (isSecond ? one.look : one.lookWithoutNumbers);
    });
}

void CCMenu::activateTracked(bool withSound) {
    const Ref<CCMenuItem> item = m_tracked;
    if (!item || item->getParent() != this) return;  // a list may be rebuilt while a finger rests on it
    if (std::exchange(s_pressed.touch, lastTouch()).when != lastTouch().when) s_pressed.items.clear();
    s_pressed.items.push_back({item.get(), lookOf(item), lookOf(item, false)});
    notePress();
    Notifications::shared().post(Notifications::TapTaken);
    if (withSound) Sound::playEffect("Sound/click.mp3");
    item->activate();
}

// True if the node lies in a list that is still gliding. A touch should then only stop the list.
static bool isGliding(const CCNode* node) {
    for (; node; node = node->getParent())
        if (const auto* list = dynamic_cast<const CCScrollView*>(node); list && list->isGliding()) return true;
    return false;
}

static bool isOnDisabledItem(const CCMenu* menu, CCPoint onScreen) {
    return std::ranges::any_of(menu->getChildren(), [onScreen](const CCNode* child) {
        const auto* item = dynamic_cast<const CCMenuItem*>(child);
        return item && item->isVisible() && !item->isEnabled() && liesOn(item, onScreen);
    });
}

bool CCMenu::ccTouchBegan(CCTouch* touch) {
    if (m_tracking || !isShown() || isGliding(this)) return false;
    const CCPoint at = touch->getLocation();
    if (m_view.size.width != 0 && m_view.size.height != 0 &&
        !(at.x > m_view.origin.x && at.x < m_view.right() && at.y > m_view.origin.y && at.y < m_view.top()))
        return false;
    CCMenuItem* item = itemAt(touch);
    if (!item && isOnDisabledItem(this, at)) Notifications::shared().post(Notifications::TapTaken);
    if (!item || isForTheFormer(touch, item)) return false;
    m_tracking = true;
    track(item);
    return true;
}
// Ignores the small movements of a tap. Otherwise a fingertip that rolls over the edge of an item would release it.
void CCMenu::ccTouchMoved(CCTouch* touch) {
    if (touch->isDrag()) track(itemAt(touch));
}
void CCMenu::ccTouchEnded(CCTouch*) {
    const Ref<CCMenu> alive = this;
    removeHighlight();
    m_tracking = false;
    activateTracked();
    m_tracked = nullptr;
}
