// The keyboard of the platform, and the one text field that it types into.
#pragma once
#include <string>
#include <vector>

#include "engine/geometry.h"

class CCTextField;

class CCKeyboardHandler {
public:
    virtual ~CCKeyboardHandler();  // removes itself from the keyboard
    // Called by `Keyboard::willShow` with the part of the screen that the keyboard will cover.
    virtual void keyboardWillShow(const CCRect&) {}
};

class Keyboard {
public:
    static Keyboard& shared();

    CCTextField* field() const { return m_field; }
    void attach(CCTextField* field);        // ends the editing of any other field
    void detach(CCTextField* field);        // does nothing if this field isn't being edited
    void forget(const CCTextField* field);  // ends the editing, but doesn't tell the field's delegate

    // These limits also apply to the next text field, until they are changed.
    static constexpr int NoLimit = 10000;
    void setMaxLength(int characters) { m_maxLength = characters; }
    void setDigitsOnly(bool digitsOnly) { m_digitsOnly = digitsOnly; }

    // For the platform to call. The text "\n" stands for the Enter key.
    void insert(std::string text);
    void deleteBackward();
    void willShow(const CCRect& covered);

    void addHandler(CCKeyboardHandler* handler) { m_handlers.push_back(handler); }
    void removeHandler(CCKeyboardHandler* handler) { std::erase(m_handlers, handler); }

private:
    CCTextField* m_field = nullptr;
    int m_maxLength = NoLimit;
    bool m_digitsOnly = false;
    std::vector<CCKeyboardHandler*> m_handlers;
};
