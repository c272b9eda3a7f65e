/*
 * Builds two dialogs that place their pictures and text fields at fixed coordinates and hand the
 * entered text to a callback. The confirm button closes the dialog and calls the callback; the
 * cancel button only closes. The cost of a legion is merely displayed here, not deducted.
 */
#include "features/legion/LegionTexts.h"

#include "ui/TextFieldTTFDefaultTest.h"

// `at` is the upper left corner of the text, while `touchArea` starts at its lower left corner.
// The declaration's area {201, 175, 392, 95} reaches up to y = 270 and so encloses the text's
// corner at {210, 250}.
static TextFieldTTFDefaultTest* addBlockField(CCNode* parent, float width, CCPoint at, CCRect touchArea,
                                              const std::string& text) {
    auto* field = add(parent, make<TextFieldTTFDefaultTest>(CCSize{width, 0}, AlignLeft, 20.f));
    field->place(at, TopLeft, touchArea);
    field->setTextCount(35);
    field->setText(text);
    return field;
}

CreateCropsDialog::CreateCropsDialog(Callback<std::string, std::string> createOk) {
    // The upper edge of a picture centred at y = 240. If it is 300 high, `top` is 390 and the
    // title sits at 378.
    const float top = 240 + middle(addSprite(this, "UI/a/a848.png", {400, 240})).y;
    addLabel(this, game_str("dialog.cg.text6"), {400, top - 12}, {245, 245, 169}, 14);
    addLabel(this, game_str("dialog.cg.text7"), {270, top - 40}, Cream);
    addPicture(this, "UI/a/a849.png", {.at = {{400, 320}}, .placeholder = ""});
    auto* name = addTextField(
        this, {.at = {220, 320}, .touchArea = {211, 295, 321, 44}, .text = " ", .anchor = LeftMiddle, .most = 9});
    addLabel(this, game_str("dialog.cg.text35"), {250, top - 115}, Cream);
    addPicture(this, "UI/a/a850.png", {.at = {{400, 220}}, .placeholder = ""});
    auto* declaration = addBlockField(this, 392, {210, 250}, {201, 175, 392, 95}, " ");
    addLabel(this, game_str("dialog.cg.text36"), {350, 160}, Cream);
    addSpriteFrame(this, "d930.png", {440, 160})->setScale(0.6f);
    addLabel(this, to_str(Cost), {480, 160}, Cream);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    // Copies the callback and the field pointers, because the button is pressed after the
    // constructor's parameters and locals are gone.
    addTextBtn(menu, {0, "c69", "dialog.cg.text4", {300, 120}, White}, [=, this] {
        menuCloseCallback();
        createOk(name->getText(), declaration->getText());
    });
    addTextBtn(menu, {0, "c69", "dialog.cg.text5", {500, 120}, White}, {this, &Dialog::menuCloseCallback});
}

ModifyMsgDialog::ModifyMsgDialog(const char* titleKey, const std::string& text, Callback<std::string> createOk) {
    const float top = 240 + middle(addSprite(this, "UI/a/a145.png", {400, 240})).y;
    addLabel(this, game_str(titleKey), {400, top - 12}, Straw, 14);
    addSprite(this, "UI/a/a324.png", {400, 270});
    auto* field = addBlockField(this, 430, {188, 320}, {178, 220, 440, 120}, text);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c47", "dialog.cg.text4", {330, 170}, White}, [=, this] {
        menuCloseCallback();
        createOk(field->getText());
    });
    addTextBtn(menu, {0, "c47", "dialog.cg.text5", {470, 170}, White}, {this, &Dialog::menuCloseCallback});
}
