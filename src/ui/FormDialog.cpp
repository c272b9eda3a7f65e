/*
 * Places text fields over frames on a panel, and shows an alert that fades. MyText draws its text
 * only within the frame, and for a password it keeps the real text apart from the stars on
 * display. addForm has to come first, because the other methods add to its panel, and addAlert has
 * to come before setAlert.
 */
#include "ui/FormDialog.h"

#include "engine/CCAction.h"

static constexpr float Margin = 10;
static float widthIn(const CCRect& frame, float width) { return width > 0 ? width : frame.size.width - Margin; }

// In a frame 200 wide, with width 0, a Block starts 10 from the left edge and wraps at 180. Other
// kinds get a width of 0 and are cut off by m_shown.
MyText::MyText(const CCRect& frame, Kind kind, int most, float width)
    : TextFieldTTFDefaultTest(CCSize{kind == Block ? widthIn(frame, width) - Margin : 0, 0}, AlignLeft, 20),
      m_kind(kind),
      m_shown{frame.origin + CCPoint{Margin, 0}, {widthIn(frame, width), frame.size.height}} {
    const float y = kind == Block ? frame.top() - Margin : frame.origin.y + frame.size.height / 2;
    place({frame.origin.x + Margin, y}, kind == Block ? TopLeft : LeftMiddle, frame);
    getField()->setPlaceholder("");
    setTextCount(most);
    setIsPassWordMode(kind == Password);
}
void MyText::fill(const std::string& text) {
    if (m_kind == Password) setPassWord(text);
    setText(m_kind == Password ? std::string(text.size(), '*') : text);
}
void MyText::visit() {
    // The clip has to stay in scope until the base class has drawn the text.
    const Clip clip(toScreen().around(m_shown));
    TextFieldTTFDefaultTest::visit();
}

void FormDialog::addForm() {
    m_panel = addSprite(this, "UI/a/a148.png", {400, 240});
    m_menu = add(m_panel, make<MyMenuNotPass>(), {}, 50);
    addTextBtn(m_menu, {0, "c52", "", at(m_panel->getContentSize().width, 0)}, {this, &Dialog::menuCloseCallback});
}

MyText* FormDialog::addText(const char* frame, CCPoint at, MyText::Kind kind, int most, float width) {
    return add(m_panel, make<MyText>(addSprite(m_panel, frame, at)->boundingBox(), kind, most, width));
}
void FormDialog::addAlert(CCPoint at) {
    m_alert = addLabel(m_panel, "", at, Red, 20);
    m_alert->setAnchorPoint(BottomMiddle);
}
void FormDialog::setAlert(const char* key) {
    m_alert->setString(game_str(key));
    m_alert->setOpacity(255);
    // An earlier alert may still be fading, so its action has to stop before the new one starts.
    // Otherwise both would change the opacity.
    m_alert->stopAllActions();
    m_alert->runAction(Do::sequence({Do::wait(50 / 60.f), Do::fadeOut(255 / 60.f)}));
}
