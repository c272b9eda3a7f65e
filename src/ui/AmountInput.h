// A number that the player types, or changes with the buttons plus, minus and "most". Each dialog adds the parts that
// it needs:
//
//     m_amount = addAmountInput(this, {.most = gold / price}, {this, &CCDraftDialog::showAmount});
//     m_amount->addField(this, {.at = {168, 265}, .touchArea = {168, 265, 250, 35}, .anchor = BottomLeft, .size = 26});
//     m_amount->addSteps(menu, {464, 280}, {542, 280});
//     m_amount->addButton(menu, {AmountInput::Most, "c62", "dialog.cg.text16", {624, 280}});
//     m_amount->set(1);
#pragma once
#include <optional>

#include "ui/TextFieldTTFDefaultTest.h"
#include "ui/Widgets.h"

inline constexpr ccColor3B Khaki{198, 195, 117};

class AmountInput : public CCNode {
public:
    enum Action { Plus, Minus, Most };
    // Decides when a typed number outside the limits is corrected in the field: within 0.1 s, in the next frame, or
    // when the player has finished typing. The amount itself follows the typing, and is always within the limits.
    enum Check { EachTenth, EachFrame, AfterTyping };
    struct Rules {
        int32_t least = 0, most = 0;  // if `least` is greater than `most`, `most` applies
        int32_t step = 1;
        Check check = EachTenth;
        bool keepsTyped = false;  // keep the text as typed, like "" or "007", while its number is within the limits
        bool repeats = false;     // while plus or minus is held, the amount changes ten times a second
        // Limits for the buttons, if they differ from the limits for typed numbers.
        std::optional<int32_t> minusStopsAt{}, plusStopsAt{}, mostStopsAt{};
        // Keeps a typed number below `least` in the field, and uses `least` as the amount. Otherwise, if `least` is 10,
        // a 5 would become 10 before the player can type 50.
        bool keepsShort = false;
        std::optional<int32_t> heldStep{};  // the step while a button is held, if it differs from `step`
    };
    // `changed` runs with the number each time it is set, whether by the code, by a button or by typing.
    AmountInput(Rules rules, Callback<int> changed);

    // Adds a text field that accepts only digits. It shows its own text or placeholder until the amount is set.
    TextFieldTTFDefaultTest* addField(CCNode* parent, TextField field, ccColor3B color = White, int z = 0);
    // The button's tag is an `Action`. `sign` is a picture on the button, like "d388.png", or the caption itself, like
    // "+". Without it, the caption comes from the text tables.
    CCMenuItem* addButton(CCMenu* menu, const Button& button, const std::string& sign = "");
    // Adds plus and minus with the pictures that most boxes use.
    void addSteps(CCMenu* menu, CCPoint plus, CCPoint minus);

    // Returns the amount with what is being typed, and 0 until an amount is set. If the player has typed something new,
    // also corrects the text, and calls `changed`.
    int32_t value();
    void set(int64_t amount);
    void setFreely(int32_t amount);  // ignores the limits
    int32_t most() const { return m_rules.most; }
    void setMost(int32_t most, std::optional<int32_t> plusStopsAt = {});
    void press(Action action);

private:
    int32_t bounded(int64_t amount) const;
    void takeTyped(float = 0);
    void editingEnded();
    CCMenuItem* held() const;
    void watchButtons(float);
    void repeat(float);

    Rules m_rules;
    const Callback<int> m_changed;
    std::optional<int32_t> m_value;
    Weak<TextFieldTTFDefaultTest> m_field;
    // The field's text when it was last read or set; any other text is new. Empty while a text awaits its correction.
    std::optional<std::string> m_taken;
    std::vector<Weak<CCMenuItem>> m_steppers;
};

inline void placeCaption(const CCNode* button, CCPoint at) { Widgets::getTextBtnLabel(button)->setPosition(at); }
AmountInput* addAmountInput(CCNode* parent, AmountInput::Rules rules, Callback<int> changed = nullptr);
