/*
 * Lays out the prompt, the field and the buttons for pasting, submitting and closing. Submitting
 * hands the field's current text to the subclass through redeem(), which decides what happens with
 * it.
 */
#include "features/shops/gift_code/CodeDialog.h"

#include "app/CCGameSysTools.h"
#include "engine/Renderer.h"
#include "ui/TextFieldTTFDefaultTest.h"

// A text field that doesn't draw a long code beyond the edge of its frame.
class CodeField : public TextFieldTTFDefaultTest {
public:
    CodeField() { place(Area.origin, BottomLeft, Area); }
    void visit() override {
        // The clip exists until the end of this method, so it covers all that the base class
        // draws. It's computed again on each visit, so it follows the field if the dialog moves.
        const Clip clip(toScreen().around(Area));
        TextFieldTTFDefaultTest::visit();
    }

private:
    static constexpr CCRect Area{219, 291, 270, 35};
};

CodeDialog::CodeDialog(const std::string& prompt, float promptX, const std::string& text) {
    addSprite(this, "UI/a/a328.png", {400, 290});
    addLabel(this, prompt, {promptX, 347}, Straw, 18);
    addSprite(this, "UI/a/a356.png", {360, 305});
    auto* field = add(this, make<CodeField>());
    field->setText(text);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c65", "dialog.gift.text2", {545, 305}, White}, [field](CCObject*) {
        field->setText(CCGameSysTools::getInfo("getClipInfo"));
        toast(game_str("dialog.gift.text9"), Leaf, {400, 320});
    });
    addTextBtn(menu, {0, "c48", "dialog.gift.text3", {400, 250}, White},
               [this, field](CCObject*) { redeem(field->getText()); });
    addTextBtn(menu, {0, "c52", "", {609, 369}}, {this, &CodeDialog::menuCloseCallback});
}
