// The utensils in the player's store.
#pragma once
#include "features/items/ItemGridPanel.h"

class UtensilsScroll : public ItemGridPanel {
public:
    explicit UtensilsScroll(CCPoint at)
        : ItemGridPanel("UI/a/a378.png", {.panel = at, .view = {{33, 10}, {280, 390}}, .columns = 3}, 0) {}
};
