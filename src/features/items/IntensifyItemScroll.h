// The grid of what can be strengthened. Each time it opens as the player has left it.
#pragma once
#include "features/items/ItemGridPanel.h"

class IntensifyItemScroll : public ItemGridPanel {
public:
    IntensifyItemScroll(CCPoint at, int selectedIndex);
    void onExit() override;
    void updateItemList(const std::vector<ItemData*>& items);

private:
    void addToCell(CCMenuItem* cell, const ItemData& item) override { addWearer(cell, item); }
    static inline float s_scrolled = 0;
};
