/*
 * Keeps the typed text apart from the text that the label shows, so the placeholder is never
 * returned as input.
 */
#include "engine/CCTextField.h"

CCTextField::CCTextField(std::string placeholder, float fontSize, CCSize box, int alignment)
    : CCLabel(placeholder, fontSize, box, alignment), m_placeholder(std::move(placeholder)) {}

void CCTextField::setPlaceholder(const std::string& text) {
    m_placeholder = text;
    // Shows the new placeholder if the input is empty, and otherwise leaves the input visible.
    setString(m_input);
}
void CCTextField::setString(const std::string& text) {
    m_input = text;
    CCLabel::setString(text.empty() ? m_placeholder : text);
}

void CCTextField::onExit() {
    Keyboard::shared().forget(this);
    CCLabel::onExit();
}
