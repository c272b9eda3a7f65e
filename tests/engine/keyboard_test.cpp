/*
 * Types into text fields through the shared keyboard and checks what they store, what they show
 * and what their owner is told. Text goes from `insert` to the owner, who may change or refuse it,
 * and then into the field that has the keyboard. `Owner` writes the calls it gets into one string,
 * so a single comparison also checks their order.
 */
#include <gtest/gtest.h>

#include "engine/CCTextField.h"
#include "support/Stage.h"

namespace {

struct Owner : CCTextFieldDelegate {
    std::string told;
    bool hides = false;
    void onEditingStarted(CCTextField*) override { told += "start "; }
    void onEditingEnded(CCTextField*) override { told += "end "; }
    bool onTextInserted(CCTextField*, std::string& text) override {
        // Puts one star for each byte, so a character of three bytes becomes "***". The line break
        // is left alone because it ends the editing.
        if (hides && text != "\n") text.assign(text.size(), '*');
        return text != "no";
    }
    void onTextDeleted(CCTextField*, const std::string& deleted) override { told += "-" + deleted + " "; }
};

class KeyboardTest : public testing::Test {
protected:
    KeyboardTest() {
        stage.scene()->addChild(first);
        stage.scene()->addChild(second);
        first->setDelegate(&owner);
    }
    // The keyboard is shared by the whole process, so its limits would otherwise carry over to the
    // next test.
    ~KeyboardTest() override {
        keyboard.setMaxLength(Keyboard::NoLimit);
        keyboard.setDigitsOnly(false);
    }
    Stage stage;
    Owner owner;
    Keyboard& keyboard = Keyboard::shared();
    CCTextField *first = make<CCTextField>("name"), *second = make<CCTextField>("");
};

TEST_F(KeyboardTest, TheOwnerOfATextFieldCanRefuseTypedText) {
    // No field has the keyboard yet, so this text must not turn up in `first` later.
    keyboard.insert("lost");
    first->attachToKeyboard();
    keyboard.insert("no");
    keyboard.insert("a\u738b");
    EXPECT_EQ(first->getString(), "a\u738b");
    // Removes a whole character, although this one has three bytes.
    keyboard.deleteBackward();
    EXPECT_EQ(first->getString(), "a");
    owner.hides = true;
    keyboard.insert("\u738b");
    EXPECT_EQ(first->shownText(), "a***");
    keyboard.insert("\n");
    EXPECT_EQ(owner.told, "start -\u738b end ");
    EXPECT_EQ(keyboard.field(), nullptr);
}

TEST_F(KeyboardTest, AnEmptyTextFieldShowsItsPlaceholder) {
    EXPECT_EQ(first->getString(), "");
    EXPECT_EQ(first->shownText(), "name");
    const float width = first->getContentSize().width;
    first->setString("a longer name");
    EXPECT_GT(first->getContentSize().width, width);
    first->setString("");
    EXPECT_EQ(first->shownText(), "name");
}

// A text field lets go of the keyboard when the player taps beside it. If he taps another field, that one may get the
// keyboard first, and must then keep it.
TEST_F(KeyboardTest, ATextFieldKeepsTheKeyboardWhenThePreviousOneReleasesIt) {
    first->attachToKeyboard();
    second->attachToKeyboard();
    EXPECT_EQ(owner.told, "start end ");
    first->detachFromKeyboard();
    EXPECT_TRUE(second->isEditing());
    // A field that leaves the scene must give up the keyboard.
    second->removeFromParent();
    EXPECT_EQ(keyboard.field(), nullptr);
}

TEST_F(KeyboardTest, OnlyAllowedCharactersUpToTheMaximumLengthAreTyped) {
    first->attachToKeyboard();
    keyboard.setMaxLength(3);
    keyboard.insert("\u738b\u738b");
    // The limit counts characters, not bytes: two are there already, so only the first of these
    // two still fits.
    keyboard.insert("\u738bx");
    EXPECT_EQ(first->getString(), "\u738b\u738b\u738b");
    second->attachToKeyboard();
    keyboard.setDigitsOnly(true);
    keyboard.insert("-1a2");
    EXPECT_EQ(second->getString(), "12");
}

}  // namespace
