/*
 * Builds a dialog around one text field of limited length, filled with the given text, and leaves
 * the result to the derived class. Confirming passes the field's text to `save`. If that returns
 * false, the dialog stays open with the text still in it. If it returns true, the area dialog and
 * then this one close.
 */
#include "features/area/CityTextDialog.h"

#include "features/area/CAreaDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/TextFieldTTFDefaultTest.h"

CityTextDialog::CityTextDialog(const Protocol::PlaceAddress& city, const char* promptKey, CCSize field,
                               int mostCharacters, const std::string& text)
    : m_city(city) {
    setTitle(game_str("area.detailInfo"));
    CCLabel* prompt = addLabel(this, game_str(promptKey), {85, 407}, {240, 240, 153}, 22);
    prompt->setAnchorPoint(TopLeft);
    reorderChild(prompt, 1);
    addSprite(this, "UI/a/a166.png", {82, 380}, TopLeft, 2);

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 3);
    auto addButton = [&](const char* key, CCPoint at, Callback<CCObject*> pressed) {
        const Frames frames{"c57_1.png", "c57_2.png", "c72_3.png"};
        add(menu, CDialogButtonWidget::getButtonItem(frames, game_str(key), 0, 0, 22), at)
            ->setCallback(std::move(pressed));
    };
    addButton("comfirm", {200, 120}, {this, &CityTextDialog::menuOkCallBack});
    addButton("cancel", {450, 120}, {this, &CityTextDialog::menuCancelCallBack});

    m_input = add(this, make<TextFieldTTFDefaultTest>(field, AlignLeft, 24), {}, 4);
    m_input->place({90, 370}, TopLeft, {90, 160, 630, 217});
    m_input->setTextCount(mostCharacters);
    m_input->setText(text);
}

void CityTextDialog::menuOkCallBack() {
    if (!save(m_input->getText())) return;
    // Finds the area dialog as a sibling under the same parent. This has to come before
    // `removeFromParent`, after which there is no parent to ask.
    getParent()->removeChildByTag(CAreaDialog::Tag);
    removeFromParent();
}
