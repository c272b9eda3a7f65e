/*
 * Tracks the field being edited and applies typed text to it. Attaching a field first ends the
 * editing of the previous one, and each delegate is told after `m_field` has changed. Typed text
 * is filtered and shortened, then offered to the delegate, which can refuse it, and only then
 * added to the field.
 */
#include "engine/Keyboard.h"

#include <algorithm>

#include "engine/CCTextField.h"

Keyboard& Keyboard::shared() {
    static Keyboard* keyboard = new Keyboard;  // never deleted, because fields may outlive static objects
    return *keyboard;
}

void Keyboard::attach(CCTextField* field) {
    if (m_field == field) return;
    detach(m_field);
    m_field = field;
    if (CCTextFieldDelegate* delegate = field->getDelegate()) delegate->onEditingStarted(field);
}
void Keyboard::detach(CCTextField* field) {
    if (!field || m_field != field) return;
    m_field = nullptr;
    if (CCTextFieldDelegate* delegate = field->getDelegate()) delegate->onEditingEnded(field);
}
void Keyboard::forget(const CCTextField* field) {
    if (m_field == field) m_field = nullptr;
}

// Counts UTF-8 characters by leaving out continuation bytes, whose top bits are 10. So "é", with
// two bytes, counts once.
static size_t characters(std::string_view text) {
    return size_t(std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; }));
}

void Keyboard::insert(std::string text) {
    // The `Ref` keeps the field alive while its delegate, which may drop it, is called.
    const Ref<CCTextField> field = m_field;
    if (!field) return;
    const bool isEnter = text == "\n";
    if (!isEnter) {
        if (m_digitsOnly) std::erase_if(text, [](char byte) { return byte < '0' || byte > '9'; });
        const size_t most = size_t(std::max(m_maxLength, 0)), before = characters(field->getString());
        std::string_view rest = text;
        // Takes as many characters off `rest` as still fit, and what remains is then cut from the
        // end of `text`. With a limit of 10 and 8 characters present, two are accepted. `std::min`
        // keeps the room at 0, not a huge unsigned number, if the field is already over the limit.
        for (size_t room = most - std::min(before, most); room > 0 && !rest.empty(); --room) nextCharacter(rest);
        text.resize(text.size() - rest.size());
        if (text.empty()) return;
    }
    CCTextFieldDelegate* delegate = field->getDelegate();
    if (delegate && !delegate->onTextInserted(field, text)) return;
    if (isEnter)
        detach(field);
    else
        field->setString(field->getString() + text);
}

void Keyboard::deleteBackward() {
    const Ref<CCTextField> field = m_field;
    std::string text = field ? field->getString() : "";
    if (text.empty()) return;
    // Steps back over continuation bytes to the first byte of the last character, so that no
    // broken part of it stays behind.
    size_t last = text.size() - 1;
    while (last > 0 && (text[last] & 0xc0) == 0x80) --last;
    const std::string deleted = text.substr(last);
    text.resize(last);
    field->setString(text);
    if (CCTextFieldDelegate* delegate = field->getDelegate()) delegate->onTextDeleted(field, deleted);
}

CCKeyboardHandler::~CCKeyboardHandler() { Keyboard::shared().removeHandler(this); }
void Keyboard::willShow(const CCRect& covered) {
    // Loops over a copy, because a handler may add or remove handlers while it is called. The test
    // against the real list skips those removed meanwhile, which may already be deleted.
    const auto handlers = m_handlers;
    for (CCKeyboardHandler* handler : handlers)
        if (std::ranges::count(m_handlers, handler)) handler->keyboardWillShow(covered);
}
