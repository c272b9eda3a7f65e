#include "ui/FormDialog.h"

#include "engine/CCAction.h"

static constexpr float Margin = 10;

MyText::MyText(const CCRect& frame, Kind kind, int most)
    : TextFieldTTFDefaultTest(CCSize{kind == Block ? frame.size.width - 2 * Margin : 0, 0}, AlignLeft, 20),
      m_kind(kind),
      m_frame(frame) {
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
    const CCRect inside{m_frame.origin + CCPoint{Margin, 0}, {m_frame.size.width - 2 * Margin, m_frame.size.height}};
    const Clip clip(toScreen().around(inside));
    TextFieldTTFDefaultTest::visit();
}

MyText* FormDialog::addText(const char* frame, CCPoint at, MyText::Kind kind, int most) {
    return add(m_panel, make<MyText>(addSprite(m_panel, frame, at)->boundingBox(), kind, most));
}
void FormDialog::addAlert(CCPoint at) {
    m_alert = addLabel(m_panel, "", at, Red, 20);
    m_alert->setAnchorPoint(BottomMiddle);
}
void FormDialog::setAlert(const char* key) {
    m_alert->setString(game_str(key));
    m_alert->setOpacity(255);
    m_alert->stopAllActions();
    m_alert->runAction(Do::sequence({Do::wait(50 / 60.f), Do::fadeOut(255 / 60.f)}));
}
