// A number that the player types, or steps with plus, minus and "most". It has the parts that its dialog gives it:
//
//     m_amount = addAmountInput(this, {.most = gold / price}, {this, &CCShopDialog::showCost});
//     m_amount->addField(this, {.at = {168, 265}, .touchArea = {168, 265, 250, 35}, .anchor = BottomLeft, .size = 26});
//     m_amount->addSteps(menu, {464, 280}, {542, 280});
//     m_amount->addButton(menu, {AmountInput::Most, "c62", "dialog.cg.text16", {624, 280}});
//     m_amount->set(1);
#pragma once
#include <optional>

#include "ui/TextFieldTTFDefaultTest.h"
#include "ui/Widgets.h"

inline constexpr ccColor3B Khaki{198, 195, 117};  // of most amounts

class AmountInput : public CCNode {
public:
    enum Action { Plus, Minus, Most };
    enum Check { EachTenth, EachFrame, AfterTyping };  // when what is typed is taken
    struct Rules {
        int32_t least = 0, most = 0;  // where they cross, `most` holds
        int32_t step = 1;
        Check check = EachTenth;
        bool keepsTyped = false;  // a text is only rewritten when it is out of bounds: "" and "007" stay
        bool repeats = false;     // plus and minus step ten times a second while they are held
        // Where the buttons stop, in place of the bounds for what is typed.
        std::optional<int32_t> minusStopsAt{}, plusStopsAt{}, mostStopsAt{};
        bool keepsShort = false;            // a number below the least stays in the field, to be typed on
        std::optional<int32_t> heldStep{};  // in place of `step` while a button is held
    };
    // `changed` hears of every `set`, press and newly typed text.
    AmountInput(Rules rules, Callback<int> changed);

    // Takes digits only. It shows its own text or placeholder until there is an amount.
    TextFieldTTFDefaultTest* addField(CCNode* parent, TextField field, ccColor3B color = White, int z = 0);
    // The tag is an `Action`. The sign is a picture on the button, or a caption that has no key: "+".
    CCMenuItem* addButton(CCMenu* menu, const Button& button, const std::string& sign = "");
    // Plus and minus as most boxes have them.
    void addSteps(CCMenu* menu, CCPoint plus, CCPoint minus);

    int32_t value();  // with what has been typed up to now; 0 before there is an amount
    void set(int64_t amount);
    void setFreely(int32_t amount);  // also out of bounds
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
    std::string m_taken;  // the text that the value stands for
    std::vector<Weak<CCMenuItem>> m_steppers;
};

inline void placeCaption(const CCNode* button, CCPoint at) { Widgets::getTextBtnLabel(button)->setPosition(at); }
AmountInput* addAmountInput(CCNode* parent, AmountInput::Rules rules, Callback<int> changed = nullptr);
