// Small boxes in which the player chooses an option of the assistant's chores.
#pragma once
#include <optional>

#include "config/CCXMLData.h"
#include "ui/Dialog.h"

class AssistantChoice : public Dialog {
protected:
    // `confirmed` gets the chosen value. It isn't called if the player has chosen nothing.
    AssistantChoice(float buttonsY, Callback<int> confirmed);
    // `place` counts from the top left. A row has four entries.
    CCMenuItem* addEntry(int place, const Frames& frames, const std::string& name, Callback<CCObject*> pressed);

    CCMenu* m_menu;
    std::optional<int> m_chosen;

private:
    void makeSure();

    const Callback<int> m_confirmed;
};

// The player chooses how many goods to load onto the ship, or to unload from it.
class CCAssistantShipDialog : public Dialog {
public:
    CCAssistantShipDialog(int amount, int most, Callback<int> confirmed);
};

// The player chooses the goods for one hold of the ship. They are numbered as in `Assistant::goodsNumber`.
class CCGoodsChoice : public AssistantChoice {
public:
    CCGoodsChoice(int goods, Callback<int> confirmed);

private:
    void choose(CCNode* entry, const CCXMLData& goods);

    CCSprite* m_mark = nullptr;
    CCLabel* const m_price;
};

// The player chooses how the assistant develops the player's area. `Type` offers the types of development. `Strength`
// offers to pay with silver or with gold.
class CCChoiceItem : public AssistantChoice {
public:
    enum Kind { Type = 1, Strength };
    CCChoiceItem(Kind kind, Callback<int> confirmed);

private:
    CCMenuItem* m_selected = nullptr;
};
