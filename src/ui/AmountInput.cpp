/*
 * Keeps one number in step with a text field and buttons. Typing is found by polling: `takeTyped`
 * compares the field's text with `m_taken`, the text that was last read or written, and handles a
 * difference. `set` and `setFreely` go the other way: they write the field, and update `m_taken`
 * so that their own text doesn't count as typed. `value` polls first, so a button always starts
 * from the latest typed number.
 */
#include "ui/AmountInput.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

AmountInput::AmountInput(Rules rules, Callback<int> changed)
    : m_rules(std::move(rules)), m_changed(std::move(changed)) {
    // With an interval of 0, `takeTyped` runs in every frame.
    schedule(&AmountInput::takeTyped, m_rules.check == EachTenth ? 0.1f : 0);
    if (m_rules.repeats) schedule(&AmountInput::watchButtons);
}
AmountInput* addAmountInput(CCNode* parent, AmountInput::Rules rules, Callback<int> changed) {
    return add(parent, make<AmountInput>(std::move(rules), std::move(changed)));
}

TextFieldTTFDefaultTest* AmountInput::addField(CCNode* parent, TextField field, ccColor3B color, int z) {
    field.digitsOnly = true;
    if (m_value) field.text = to_str(*m_value);
    // The text that the field starts with doesn't count as typed.
    m_taken = field.text;
    TextFieldTTFDefaultTest* input = addTextField(parent, field, {this, &AmountInput::editingEnded}, z);
    input->getField()->setColor(color);
    m_field = input;
    return input;
}
CCMenuItem* AmountInput::addButton(CCMenu* menu, const Button& button, const std::string& sign) {
    const bool isPicture = sign.ends_with(".png");
    const auto action = Action(button.tag);
    // The button belongs to the menu and may outlive this node. The weak pointer then turns a
    // press into nothing.
    const auto pressed = [input = Weak<AmountInput>(this), action] {
        if (input) input->press(action);
    };
    CCMenuItem* item = makeButton(button.frames, isPicture || sign.empty() ? game_str(button.key) : sign, button.color,
                                  button.size, button.captionOffset, pressed);
    item->setTag(action);
    if (isPicture) add(item, makeSprite(sign), middle(item));
    // Only plus and minus can repeat. `repeat` treats each action other than `Plus` as minus if
    // there is a `heldStep`.
    if (action != Most) m_steppers.emplace_back(item);
    return add(menu, item, button.at, 1);
}
void AmountInput::addSteps(CCMenu* menu, CCPoint plus, CCPoint minus) {
    addButton(menu, {Plus, "c63", "", plus}, "d388.png");
    addButton(menu, {Minus, "c63", "", minus}, "d386.png");
}

int32_t AmountInput::bounded(int64_t amount) const {
    // The upper limit comes last, so it wins if the limits cross: with `least` 1 and `most` 0, the
    // result is 0. `std::clamp` doesn't allow such limits.
    return int32_t(std::min<int64_t>(std::max<int64_t>(amount, m_rules.least), m_rules.most));
}
void AmountInput::set(int64_t amount) { setFreely(bounded(amount)); }
void AmountInput::setFreely(int32_t amount) {
    m_value = amount;
    m_taken = to_str(*m_value);
    if (m_field) m_field->setText(*m_taken);
    m_changed(*m_value);
}
// Leaving out `plusStopsAt` removes an earlier limit for plus. `m_changed` runs only if the amount
// no longer fits, for example when 8 becomes 5.
void AmountInput::setMost(int32_t most, std::optional<int32_t> plusStopsAt) {
    m_rules.most = most;
    m_rules.plusStopsAt = plusStopsAt;
    if (m_value && bounded(*m_value) != *m_value) set(*m_value);
}
int32_t AmountInput::value() {
    takeTyped();
    return m_value.value_or(0);
}

void AmountInput::takeTyped(float) {
    if (!m_field || m_field->getText() == m_taken) return;
    m_taken = m_field->getText();
    // An empty text gives 0. "99999999999" becomes 2147483647 here, before the rules' own limits
    // apply.
    const int typed = int(std::clamp<long long>(std::strtoll(m_taken->c_str(), nullptr, 10), INT_MIN, INT_MAX));
    if (m_rules.check == AfterTyping && m_field->getField()->isEditing()) {
        m_taken.reset();  // so that a later call corrects the text
        // With `m_taken` empty, this runs again at each poll while the player is editing. The
        // comparison keeps `m_changed` from being called each time.
        if (m_value != bounded(typed)) m_changed(m_value.emplace(bounded(typed)));
        return;
    }
    if (m_rules.keepsTyped && bounded(typed) == typed) return m_changed(m_value.emplace(typed));
    if (m_rules.keepsShort && typed < m_rules.least) return m_changed(m_value.emplace(m_rules.least));
    set(typed);
}
void AmountInput::editingEnded() {
    const int32_t amount = value();
    // If the player leaves the field without typing, there may be no amount yet. This sets one
    // from 0, so with `least` 1 the field shows 1.
    if (!m_value && !m_rules.keepsTyped) set(amount);
}

void AmountInput::press(Action action) {
    const int64_t now = value(), top = m_rules.plusStopsAt.value_or(m_rules.most);
    const int64_t bottom = m_rules.minusStopsAt.value_or(m_rules.least);
    switch (action) {
        // A press never lowers an amount that is already above `top`. With step 5 and top 10, 8
        // becomes 10, but 12 stays 12. Minus mirrors this. The 64-bit sum can't overflow.
        case Plus: return setFreely(int32_t(std::max(now, std::min(now + m_rules.step, top))));
        case Minus: return setFreely(int32_t(std::min(now, std::max(now - m_rules.step, bottom))));
        // This goes through `set`, so a `mostStopsAt` above `most` is still cut to `most`.
        case Most: return set(m_rules.mostStopsAt.value_or(m_rules.most));
    }
}
CCMenuItem* AmountInput::held() const {
    const auto held = std::ranges::find_if(m_steppers, [](const auto& item) { return item && item->isSelected(); });
    return held == m_steppers.end() ? nullptr : held->get();
}
void AmountInput::watchButtons(float) {
    if (!held())
        unschedule(&AmountInput::repeat);
    else if (!isScheduled(&AmountInput::repeat))
        schedule(&AmountInput::repeat, 0.1f);
}
void AmountInput::repeat(float) {
    const CCMenuItem* button = held();
    if (!button) return;
    const auto action = Action(button->getTag());
    // A `heldStep` goes through `set` and obeys `least` and `most`, not the buttons' own limits.
    m_rules.heldStep ? set(int64_t(value()) + (action == Plus ? 1 : -1) * *m_rules.heldStep) : press(action);
}
