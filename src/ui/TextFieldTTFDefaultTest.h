// A text field, for example for names, numbers or passwords:
//
//     m_name = addTextField(this, {.at = {353, 238}, .touchArea = {205, 217, 281, 46}, .most = 8});
//     addTextField(this, {.at = {43, 15}, .touchArea = {0, 0, 108, 35}, .text = "1", .digitsOnly = true},
//                  [this](int amount) { showPrice(amount); });
#pragma once
#include "engine/Callback.h"
#include "engine/CCLayer.h"
#include "engine/CCTextField.h"

// The base class of text fields. A tap inside the touch area opens the keyboard. A tap elsewhere normally closes it.
class KeyboardNotificationLayer : public CCLayer, public CCKeyboardHandler {
public:
    KeyboardNotificationLayer();
    virtual void onClickTrackNode(bool clicked) = 0;

    // The touch area, in the coordinates of this layer.
    void setRectOrigin(CCPoint origin) { m_area.origin = origin; }
    void setRect(int width, int height) { m_area.size = {float(width), float(height)}; }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void keyboardWillShow(const CCRect& covered) override;
    void onEnter() override;
    void onExit() override;

protected:
    void lowerAgain();

    CCTextField* m_field = nullptr;

private:
    CCRect m_area;
    float m_lift = 0;  // how far the field has moved up to stay above the keyboard
};

class TextFieldTTFDefaultTest : public KeyboardNotificationLayer, public CCTextFieldDelegate {
public:
    // An empty field shows `placeholder` or, without this argument, the text with the key "area.input.prompt".
    explicit TextFieldTTFDefaultTest(float fontSize = 24);
    TextFieldTTFDefaultTest(float fontSize, const std::string& placeholder);
    TextFieldTTFDefaultTest(CCSize box, int alignment, float fontSize);

    CCTextField* getField() const { return m_field; }
    const std::string& getText() const { return m_field->getString(); }
    void setText(const std::string& text) { m_field->setString(text); }
    void place(CCPoint at, CCPoint anchor, CCRect touchArea);

    void setTextCount(int characters) { m_most = characters; }  // -1 for no limit
    void setIsOnlyNum(bool digitsOnly) { m_digitsOnly = digitsOnly; }
    // A password field shows a star for each typed byte. Each time the player begins to edit it, it becomes empty.
    void setIsPassWordMode(bool hidden) { m_isPassword = hidden; }
    const std::string& getPassWord() const { return m_password; }
    void setPassWord(const std::string& password) { m_password = password; }
    // Called with the text as a number when the player has finished typing.
    void setTextFieldDetachCallback(Callback<int> ended) { m_ended = std::move(ended); }

    void onClickTrackNode(bool clicked) override;
    void onEditingStarted(CCTextField*) override;
    void onEditingEnded(CCTextField*) override;
    bool onTextInserted(CCTextField*, std::string& text) override;
    void onTextDeleted(CCTextField*, const std::string& deleted) override;

private:
    explicit TextFieldTTFDefaultTest(CCTextField* field);

    std::string m_password;
    int m_most = -1;
    bool m_digitsOnly = false, m_isPassword = false;
    Callback<int> m_ended;
};

struct TextField {
    CCPoint at;
    CCRect touchArea;  // a tap in this area opens the keyboard; same coordinates as `at`
    std::string text = "", placeholder = "";
    CCPoint anchor{0.5f, 0.5f};
    float size = 20;
    int most = -1;  // the largest number of characters; -1 for no limit
    bool digitsOnly = false;
};
// `ended` runs with the text as a number when the player has finished typing.
TextFieldTTFDefaultTest* addTextField(CCNode* parent, const TextField& field, Callback<int> ended = nullptr, int z = 0);
