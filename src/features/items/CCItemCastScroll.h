// The grid of items that can be cast, and of materials.
#pragma once
#include "features/items/ItemGridPanel.h"

class CCItemCastScroll : public ItemGridPanel {
public:
    explicit CCItemCastScroll(CCPoint at);
    // Shows a new list, in which nothing is selected.
    void updateItemList(const std::vector<ItemData*>& items);

private:
    void addToCell(CCMenuItem* cell, const ItemData& item) override { addWearer(cell, item); }
};
