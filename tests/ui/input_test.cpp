/*
 * Tests typing into text fields: which touches start and end it, how numbers and passwords are
 * kept, and how the edited field makes room for the keyboard. Touches go through the stage, while
 * typed text goes straight to the shared Keyboard, which passes it to the field being edited. A
 * newline or a tap outside the field ends the typing.
 */
#include <gtest/gtest.h>

#include "support/Stage.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "ui/Widgets.h"

namespace {

struct TextFields : testing::Test {
    Stage stage{{800, 480}};
    Keyboard& keyboard = Keyboard::shared();
    // The stage must be declared before the two fields, because field() adds them to its scene
    // while the members are being initialised.
    TextFieldTTFDefaultTest* upper = field(300);
    TextFieldTTFDefaultTest* lower = field(100);

    TextFieldTTFDefaultTest* field(float y) {
        auto* field = add(stage.scene(), make<TextFieldTTFDefaultTest>(20, "empty"));
        field->place({400, y}, Middle, {300, y - 20, 200, 40});
        return field;
    }
    void drag(CCPoint from, CCPoint to) {
        stage.touchDown(from);
        stage.touchUp(to);
    }
};

TEST_F(TextFields, ATapOutsideATextFieldEndsTheTyping) {
    // A finger that moves by 5.9 units in each direction still taps. With 6, as further down, it
    // is a drag, which neither moves the typing to the touched field nor ends it.
    drag({400, 300}, {405.9f, 294.1f});
    EXPECT_TRUE(upper->getField()->isEditing());
    stage.tap({400, 100});
    EXPECT_TRUE(lower->getField()->isEditing());
    drag({400, 300}, {406, 300});
    EXPECT_TRUE(lower->getField()->isEditing());
    stage.tap({400, 200});
    EXPECT_EQ(keyboard.field(), nullptr);
    upper->setVisible(false);
    stage.tap({400, 300});
    EXPECT_EQ(keyboard.field(), nullptr);
}

TEST(PhoneInput, ATapMayMoveByMorePixelsOnALargeScreen) {
    Stage stage({2400, 1080});
    auto* field = add(stage.scene(), make<TextFieldTTFDefaultTest>(20, ""));
    field->place({1200, 675}, Middle, {900, 625, 600, 100});
    bool isPressed = false;
    auto* button =
        add(add(stage.scene(), make<MyMenu>()), make<CCMenuItem>([&](CCObject*) { isPressed = true; }), {1200, 225});
    button->setContentSize({300, 100});
    const auto roll = [&](CCPoint from) {
        stage.touchDown(from);
        // The screen is 2400 / 800 = 3 times as wide and 1080 / 480 = 2.25 times as high as the
        // layout, so 4.6 becomes about 14 pixels. A limit of 6 counted in pixels would take this
        // for a drag.
        stage.touchMove(from + CCPoint{4.6f, -4});  // 14 and 9 pixels
        stage.touchUp(from + CCPoint{4.6f, -4});
    };
    roll({400, 300});
    EXPECT_TRUE(field->getField()->isEditing());
    roll({400, 100});
    EXPECT_TRUE(isPressed);
}

TEST_F(TextFields, TheDialogReceivesATypedNumberWhenTheTypingEnds) {
    int told = -1;
    upper->setIsOnlyNum(true);
    upper->setTextCount(4);
    upper->setTextFieldDetachCallback([&](int number) { told = number; });
    stage.tap({400, 300});
    EXPECT_TRUE(stage.device.wasCalled("setEditNum(4)"));
    keyboard.insert("a12");
    // The "a" was dropped, and the limit of 4 characters now cuts off the 5, which leaves 1234.
    keyboard.insert("345");
    keyboard.insert("\n");
    EXPECT_EQ(told, 1234);
    // setText accepts more than can be typed here. A number too large for an int is told as
    // INT_MAX, and a text without digits as 0.
    upper->setText("99999999999");
    stage.tap({400, 300});
    stage.tap({400, 100});
    EXPECT_EQ(told, INT_MAX);
    EXPECT_TRUE(stage.device.wasCalled("setEditNum(10000)"));
    upper->setText("ten");
    stage.tap({400, 300});
    keyboard.insert("\n");
    EXPECT_EQ(told, 0);
}

TEST_F(TextFields, APasswordIsShownAsStars) {
    upper->setIsPassWordMode(true);
    upper->setPassWord("saved");
    stage.tap({400, 300});
    EXPECT_EQ(upper->getPassWord(), "");
    keyboard.insert("ab");
    keyboard.insert("\u738b");
    // There is a star for each byte: 2 for "ab" and 3 for the Chinese character in UTF-8.
    // deleteBackward takes one byte at a time too, so three calls remove that character.
    EXPECT_EQ(upper->getText(), "*****");
    EXPECT_EQ(upper->getPassWord(), "ab\u738b");
    for (int i = 0; i < 3; ++i) keyboard.deleteBackward();
    keyboard.insert("c");
    keyboard.insert("\n");
    EXPECT_EQ(upper->getPassWord(), "abc");
    EXPECT_EQ(upper->getText(), "***");

    upper->setTextCount(6);
    stage.tap({400, 300});
    keyboard.insert("0123456789");
    EXPECT_EQ(upper->getPassWord(), "012345");
    EXPECT_EQ(upper->getText(), "******");
}

TEST_F(TextFields, TheEditedFieldMovesAboveTheKeyboard) {
    stage.tap({400, 100});
    for (int i = 0; i < 2; ++i) {
        keyboard.willShow({0, 0, 800, 200});
        // The field's area is 40 high, so its middle goes to 200 + 20 = 220. The second willShow
        // must not move it further.
        EXPECT_EQ(lower->getField()->getPosition(), (CCPoint{400, 220}));
    }
    EXPECT_EQ(upper->getField()->getPosition(), (CCPoint{400, 300}));
    keyboard.insert("\n");
    EXPECT_EQ(lower->getField()->getPosition(), (CCPoint{400, 100}));
}

}  // namespace
