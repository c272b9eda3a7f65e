/*
 * Lets the player type into a field by tapping it. The base class sorts taps into those on the
 * field and those elsewhere, and the derived class attaches or detaches the keyboard accordingly.
 * The field then reports back as its delegate's caller: the start of editing passes the limits to
 * the keyboard, insertions and deletions keep the hidden password in step with the stars, and the
 * end hands the number to the callback. While the keyboard covers the touch area, the children of
 * the layer are lifted.
 */
#include "ui/TextFieldTTFDefaultTest.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

#include "app/CCGameSysTools.h"
#include "config/game_str.h"
#include "engine/CCDirector.h"
#include "engine/Font.h"
#include "engine/Notifications.h"
#include "ui/Openable.h"

static const Opens<TextFieldTTFDefaultTest> NAMELESS;

KeyboardNotificationLayer::KeyboardNotificationLayer() { setTouchEnabled(true); }
// Touches aren't swallowed, and `ccTouchBegan` accepts them wherever they land, because a tap
// outside the area must also arrive here to close the keyboard.
void KeyboardNotificationLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }

// The layer is a keyboard handler only between `onEnter` and `onExit`, so the keyboard doesn't
// call a layer that has left the scene.
void KeyboardNotificationLayer::onEnter() {
    CCLayer::onEnter();
    Keyboard::shared().addHandler(this);
}
void KeyboardNotificationLayer::onExit() {
    Keyboard::shared().removeHandler(this);
    CCLayer::onExit();
}

bool KeyboardNotificationLayer::ccTouchBegan(CCTouch*) { return true; }
void KeyboardNotificationLayer::ccTouchEnded(CCTouch* touch) {
    const CCPoint at = touch->getLocation(), way = at - touch->getStartLocation(), pixels = Font::pixelsPerPoint();
    // The cast drops fractions, so a finger that moved 5.9 points along an axis still counts as a
    // tap, and one that moved 6 doesn't.
    const bool isTap = std::abs(int(way.x / pixels.x)) <= 5 && std::abs(int(way.y / pixels.y)) <= 5;
    if (!m_field || !isTap) return;
    // For a hidden field each tap counts as one elsewhere.
    const bool isOnField = isShown() && m_area.contains(convertToNodeSpace(at));
    if (isOnField) Notifications::shared().post(Notifications::TapTaken);
    onClickTrackNode(isOnField);
}

void KeyboardNotificationLayer::keyboardWillShow(const CCRect& covered) {
    if (!m_field || !m_field->isEditing()) return;
    // `m_lift` holds only the latest lift. If the keyboard reports a new area while the children
    // are raised, the old lift must be undone first, or they would stay too high by that amount.
    lowerAgain();
    const CCRect area = toScreen().around(m_area);
    if (!covered.intersects(area)) return;
    // In layer coordinates, an area that starts at y 40 under a keyboard that reaches up to 200
    // gives a lift of 160.
    m_lift = convertToNodeSpace({0, covered.top()}).y - convertToNodeSpace(area.origin).y;
    for (CCNode* child : getChildren()) child->setPosition(child->getPosition() + CCPoint{0, m_lift});
}
void KeyboardNotificationLayer::lowerAgain() {
    for (CCNode* child : getChildren()) child->setPosition(child->getPosition() - CCPoint{0, m_lift});
    m_lift = 0;
}

// The public constructors all end here. `m_field` must be set before `place` uses it. The touch
// area is centred on the field and larger than it: a field of 200×24 gets an area of 350×54.
TextFieldTTFDefaultTest::TextFieldTTFDefaultTest(CCTextField* field) {
    m_field = field;
    field->setDelegate(this);
    addChild(field, 0, 5);
    const CCSize window = CCDirector::shared().getWinSize(), size = field->getContentSize();
    const CCPoint at{window.width / 2 - 100, window.height / 2 + 50};
    const CCSize area{size.width + 150, size.height + 30};
    place(at, {0.5f, 0.5f}, {at - CCPoint{area.width / 2, area.height / 2}, area});
}
TextFieldTTFDefaultTest::TextFieldTTFDefaultTest(float fontSize)
    : TextFieldTTFDefaultTest(fontSize, game_str("area.input.prompt")) {}
TextFieldTTFDefaultTest::TextFieldTTFDefaultTest(float fontSize, const std::string& placeholder)
    : TextFieldTTFDefaultTest(make<CCTextField>(placeholder, fontSize)) {}
TextFieldTTFDefaultTest::TextFieldTTFDefaultTest(CCSize box, int alignment, float fontSize)
    : TextFieldTTFDefaultTest(make<CCTextField>(game_str("area.input.prompt"), fontSize, box, alignment)) {}

void TextFieldTTFDefaultTest::place(CCPoint at, CCPoint anchor, CCRect touchArea) {
    m_field->setPosition(at);
    m_field->setAnchorPoint(anchor);
    setRectOrigin(touchArea.origin);
    setRect(int(touchArea.size.width), int(touchArea.size.height));
}

void TextFieldTTFDefaultTest::onClickTrackNode(bool clicked) {
    if (clicked)
        m_field->attachToKeyboard();
    else
        m_field->detachFromKeyboard();
}

void TextFieldTTFDefaultTest::onEditingStarted(CCTextField*) {
    if (m_isPassword) {
        m_password.clear();
        setText("");
    }
    // The limits reach the keyboard only here, so a change during editing takes effect the next
    // time editing starts.
    CCGameSysTools::setEditNum(m_most == -1 ? Keyboard::NoLimit : m_most);
    CCGameSysTools::setIsNumOnly(m_digitsOnly);
}
void TextFieldTTFDefaultTest::onEditingEnded(CCTextField*) {
    lowerAgain();
    // Text without a leading number, such as an empty field or the stars of a password, gives 0,
    // and "12ab" gives 12. Numbers beyond the range of int are clamped before the cast.
    m_ended(int(std::clamp<long>(std::strtol(getText().c_str(), nullptr, 10), INT_MIN, INT_MAX)));
}

bool TextFieldTTFDefaultTest::onTextInserted(CCTextField*, std::string& text) {
    // A line break passes through unchanged and never becomes part of the password.
    if (!m_isPassword || text == "\n") return true;
    if (m_most >= 0 && text.size() > size_t(m_most)) text.resize(size_t(m_most));
    m_password += text;
    text.assign(text.size(), '*');
    return true;
}
void TextFieldTTFDefaultTest::onTextDeleted(CCTextField*, const std::string& deleted) {
    // The text can be longer than the password, for example after `setText`. Without the minimum,
    // the unsigned subtraction would wrap round to a huge size.
    if (m_isPassword) m_password.resize(m_password.size() - std::min(deleted.size(), m_password.size()));
}

TextFieldTTFDefaultTest* addTextField(CCNode* parent, const TextField& field, Callback<int> ended, int z) {
    // The placeholder is passed on even if it is empty, so the default prompt isn't used here.
    auto* input = make<TextFieldTTFDefaultTest>(field.size, field.placeholder);
    input->place(field.at, field.anchor, field.touchArea);
    input->setText(field.text);
    input->setTextCount(field.most);
    input->setIsOnlyNum(field.digitsOnly);
    input->setTextFieldDetachCallback(std::move(ended));
    parent->addChild(input, z);
    return input;
}
