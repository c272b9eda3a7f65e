// The grid of what can be cast, and of the materials for it.
#pragma once
#include "features/items/ItemGridPanel.h"

class CCItemCastScroll : public ItemGridPanel {
public:
    explicit CCItemCastScroll(CCPoint at);
    // Nothing is chosen in a new list.
    void updateItemList(const std::vector<ItemData*>& items);

private:
    void addToCell(CCMenuItem* cell, const ItemData& item) override { addWearer(cell, item); }
};
