// The smithy's grid of equipment. It opens at the scroll position that it had when it was last closed.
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
