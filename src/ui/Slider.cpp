/*
 * Turns drags on a knob into a share of the bar. A touch that begins on the visible knob is
 * claimed; each move then goes through `moveKnob`, which keeps the knob between its ends and
 * redraws the fill, before the callback gets the new share. The share isn't stored but worked out
 * from the knob's position.
 */
#include "ui/Slider.h"

#include <algorithm>

#include "engine/liesOn.h"

Slider::Slider(Parts parts, Callback<float> moved)
    : m_parts(std::move(parts)), m_moved(std::move(moved)), m_fillWidth(m_parts.fill->getContentSize().width) {
    setTouchEnabled(true);
    // The full width of the fill must be read before this call, which already cuts or stretches
    // the fill.
    moveKnob(m_parts.from);
}
Slider* addSlider(CCNode* parent, Slider::Parts parts, Callback<float> moved) {
    return add(parent, make<Slider>(std::move(parts), std::move(moved)));
}

float Slider::share() const {
    return m_parts.to > m_parts.from ? (knobX() - m_parts.from) / (m_parts.to - m_parts.from) : 0;
}
void Slider::setShare(float share) { moveKnob(m_parts.from + share * (m_parts.to - m_parts.from)); }
void Slider::moveKnob(float x) {
    m_parts.knob->setPosition(std::max(m_parts.from, std::min(x, m_parts.to)), m_parts.knob->getPosition().y);
    if (m_parts.stretches)
        m_parts.fill->setScaleX(share());
    else
        m_parts.fill->setShownWidth(std::max(0.f, m_fillWidth - m_parts.cutOff + knobX() - m_parts.from));
}

// If the knob is a button, the touch must also reach its menu. Otherwise swallow the touch, so that it doesn't scroll a
// list or a page as well.
void Slider::registerWithTouchDispatcher() {
    TouchDispatcher::shared().addTargeted(this, 0, !dynamic_cast<CCMenuItem*>(m_parts.knob));
}
float Slider::fingerX(const CCTouch* touch) const {
    return m_parts.knob->getParent()->convertToNodeSpace(touch->getLocation()).x;
}
bool Slider::ccTouchBegan(CCTouch* touch) {
    if (!m_parts.knob->isShown() || !liesOn(m_parts.knob, touch->getLocation())) return false;
    m_hold = m_parts.grip == UnderFinger ? 0 : knobX() - fingerX(touch);
    return true;
}
void Slider::ccTouchMoved(CCTouch* touch) {
    moveKnob(fingerX(touch) + m_hold);
    // Measuring again after the knob has stopped at an end lets it turn back at once. With the
    // knob at 576 and the finger at 600 the hold is -24, so a finger back at 590 puts the knob at
    // 566.
    if (m_parts.grip == ByMoves) m_hold = knobX() - fingerX(touch);
    m_moved(share());
}
