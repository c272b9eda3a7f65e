// A label that the keyboard types into. While its text is empty it shows a placeholder.
#pragma once
#include "engine/CCLabel.h"
#include "engine/Keyboard.h"

class CCTextFieldDelegate {
public:
    virtual ~CCTextFieldDelegate() = default;
    virtual void onEditingStarted(CCTextField*) {}
    virtual void onEditingEnded(CCTextField*) {}
    // Return false to refuse `text`. Otherwise it is appended to the field, with the changes that this function has
    // made to it. The text "\n" stands for the Enter key, and ends the editing instead.
    virtual bool onTextInserted(CCTextField*, std::string& text) { return (void)text, true; }
    virtual void onTextDeleted(CCTextField*, const std::string& deleted) { (void)deleted; }
};

class CCTextField : public CCLabel {
public:
    explicit CCTextField(std::string placeholder, float fontSize = 20, CCSize box = {}, int alignment = AlignLeft);
    ~CCTextField() override { Keyboard::shared().forget(this); }

    void setDelegate(CCTextFieldDelegate* delegate) { m_delegate = delegate; }
    CCTextFieldDelegate* getDelegate() const { return m_delegate; }
    void setPlaceholder(const std::string& text);
    void setString(const std::string& text) override;
    const std::string& getString() const override { return m_input; }

    void attachToKeyboard() { Keyboard::shared().attach(this); }
    void detachFromKeyboard() { Keyboard::shared().detach(this); }
    bool isEditing() const { return Keyboard::shared().field() == this; }
    void onExit() override;

private:
    std::string m_placeholder, m_input;
    CCTextFieldDelegate* m_delegate = nullptr;
};
