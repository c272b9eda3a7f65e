// The small boxes in which the options of the assistant's list are chosen.
#pragma once
#include <optional>

#include "ui/Dialog.h"

class AssistantChoice : public Dialog {
protected:
    // `confirmed` gets what has been chosen, if anything has.
    AssistantChoice(float buttonsY, Callback<int> confirmed);
    // Four in a row, from the top.
    CCMenuItem* addEntry(int place, const Frames& frames, const std::string& name, Callback<CCObject*> pressed);

    CCMenu* m_menu;
    std::optional<int> m_chosen;

private:
    void makeSure();

    const Callback<int> m_confirmed;
};

// How much goes into a hold, or out of it.
class CCAssistantShipDialog : public Dialog {
public:
    CCAssistantShipDialog(int amount, int most, Callback<int> confirmed);
};

// Which goods go into it, by their number.
class CCGoodsChoice : public AssistantChoice {
public:
    CCGoodsChoice(int goods, Callback<int> confirmed);

private:
    void choose(CCNode* entry, int goods);

    CCSprite* m_mark = nullptr;
};

// How the city is developed.
class CCChoiceItem : public AssistantChoice {
public:
    enum Kind { Type = 1, Strength };
    CCChoiceItem(Kind kind, Callback<int> confirmed);

private:
    CCMenuItem* m_selected = nullptr;
};
