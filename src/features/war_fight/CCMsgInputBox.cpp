/*
 * Shows a text field and hands its text to the callback from the constructor when the player
 * confirms. Cancelling closes the box without calling it.
 */
#include "features/war_fight/CCMsgInputBox.h"

#include "app/CCGameSysTools.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/TextFieldTTFDefaultTest.h"

CCMsgInputBox::CCMsgInputBox(const std::string& title, const std::string& text, Callback<std::string> typed)
    : m_typed(std::move(typed)) {
    setTitle(title);
    addLabel(add(this, make<CCNode>(), {}, 1), game_str("area.msg.prompt"), {85, 407}, {240, 240, 153}, 22)
        ->setAnchorPoint(TopLeft);
    addSprite(this, "UI/a/a166.png", {82, 380}, TopLeft, 2);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 3);
    const auto addButton = [menu](const char* key, float x, Callback<CCObject*> pressed) {
        add(menu, CDialogButtonWidget::getButtonItem({"c57_1.png", "c57_2.png", "c72_3.png"}, game_str(key), 0, 0, 22),
            {x, 120})
            ->setCallback(std::move(pressed));
    };
    addButton("comfirm", 200, {this, &CCMsgInputBox::menuOkCallBack});
    addButton("cancel", 450, {this, &Dialog::menuCloseCallback});
    m_field = add(this, make<TextFieldTTFDefaultTest>(CCSize{600, 0}, AlignLeft, 24.f), {}, 4);
    m_field->place({90, 370}, TopLeft, {90, 160, 630, 217});
    m_field->setTextCount(28);
    m_field->setText(text);
}

void CCMsgInputBox::menuOkCallBack() {
    const std::string text = m_field->getText();
    // The words are checked on the Java side, and only if s_isSpecialVersion is set. The answer
    // "true" shows an error and leaves the box open, so that the player can change the text.
    if (G::s_isSpecialVersion && CCGameSysTools::userJavaMethodEx("getWordsIsIn", text) == "true")
        return tell(game_str("char.error"));
    // The removal comes last, because the callback is a member of this box and the box may not
    // outlive its removal.
    m_typed(text);
    removeFromParent();
}
