// The grid of the player's equipment that no general wears.
#pragma once
#include "features/items/ItemGridPanel.h"

// Supplies only a background and a layout and leaves the work to ItemGridPanel. The final 0 makes
// the first updateItemList select the first cell, instead of leaving nothing selected.
class EqItemScroll1 : public ItemGridPanel {
public:
    explicit EqItemScroll1(CCPoint at)
        : ItemGridPanel("UI/a/a110.png",
                        {.panel = at,
                         .view = {{10, 10}, {270, 318}},
                         .columns = 3,
                         .iconScale = 0.75f,
                         .frameScale = 1.2f,
                         .anchor = TopLeft,
                         .first = CCPoint{-2, -40}},
                        0) {}
};
