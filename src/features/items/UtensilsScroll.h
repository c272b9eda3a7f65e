// The utensils in the player's storage.
#pragma once
#include "features/items/ItemGridPanel.h"

class UtensilsScroll : public ItemGridPanel {
public:
    explicit UtensilsScroll(CCPoint at)
        : ItemGridPanel("UI/a/a378.png", itemGridAt(at, {{33, 10}, {343, 390}}, 3, 85, {10, 6}), 0) {}
};
