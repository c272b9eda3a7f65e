/*
 * Keeps the smithy's scroll position in the static s_scrolled, which outlives each panel. onExit
 * stores it, and the first updateItemList of the next panel restores it.
 */
#include "features/items/IntensifyItemScroll.h"

#include "features/items/ItemInfoPanel.h"
#include "state/equipment.h"
#include "ui/Dialog.h"

static const Opens<IntensifyItemScroll> NAMELESS{[] {
    auto* grid =
        add(addToScene(make<Dialog>()), make<IntensifyItemScroll>(CCPoint{12, 10}, G::intensifyIndex), {12, 10});
    grid->setItemInfoPanel(add(grid, make<ItemInfoPanel>(), {400, 20}));
    grid->updateItemList(G::getIntensifyItems());
}};

IntensifyItemScroll::IntensifyItemScroll(CCPoint at, int selectedIndex)
    : ItemGridPanel("UI/a/a208.png", itemGridAt(at, {{15, 60}, {345, 341}}, 4, 84, {2, 2}), selectedIndex) {
    const CCSize back = getChildren().front()->getContentSize();
    addLabel(this, game_str("dialog.intensify.title1"), {back.width / 2, back.height - 11}, Straw, 14);
}
void IntensifyItemScroll::updateItemList(const std::vector<ItemData*>& items) {
    // Test this before the base class creates m_grid. Later updates must not jump back to the
    // stored position.
    const bool isFirst = !m_grid;
    ItemGridPanel::updateItemList(items);
    if (isFirst) m_grid->scrollTo(s_scrolled);
}
void IntensifyItemScroll::onExit() {
    // Without a grid, the position from the previous panel stays stored.
    if (m_grid) s_scrolled = m_grid->scrolled();
    ItemGridPanel::onExit();
}
