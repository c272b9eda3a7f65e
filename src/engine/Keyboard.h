// The keyboard of the platform, and the one text field that it types into.
#pragma once
#include <string>
#include <vector>

#include "engine/geometry.h"

class CCTextField;

class CCKeyboardHandler {
public:
    virtual ~CCKeyboardHandler();  // it leaves the keyboard
    // The keyboard comes up and will cover this part of the screen.
    virtual void keyboardWillShow(const CCRect&) {}
};

class Keyboard {
public:
    static Keyboard& shared();

    CCTextField* field() const { return m_field; }
    void attach(CCTextField* field);        // ends the editing of another one
    void detach(CCTextField* field);        // does nothing when it is not being edited
    void forget(const CCTextField* field);  // the same, without a word to its delegate

    // Hold until they are set again.
    static constexpr int NoLimit = 10000;
    void setMaxLength(int characters) { m_maxLength = characters; }
    void setDigitsOnly(bool digitsOnly) { m_digitsOnly = digitsOnly; }

    // What the platform tells. A lone line feed is the Enter key, which ends the editing.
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
