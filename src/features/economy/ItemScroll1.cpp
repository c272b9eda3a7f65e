/*
 * Fills a storage grid with the player's items, the free places and a last cell whose ring shows
 * the countdown to the next place. A choice in the grid drives the rest: `onChosen` resets the
 * button and the time, then `onKnown` enables the button if the item qualifies. The timer text is
 * refreshed both by the schedule and by each choice. The action button is handed in after
 * construction, so the code tests for it before each use.
 */
#include "features/economy/ItemScroll1.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/CCProgressBar.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "state/warehouse.h"
#include "ui/Countdown.h"
#include "ui/Dialog.h"
#include "web/CCReourceManager.h"

static const Opens<ItemScroll1> NAMELESS{[] {
    auto* grid = add(addToScene(make<Dialog>()), make<ItemScroll1>(CCPoint{12, 60}, 0), {12, 60});
    grid->setItemInfoPanel(add(grid, make<ItemInfoPanel>(), {620, 0}));
    grid->updateItemList(G::getStorageItems());
}};

ItemScroll1::ItemScroll1(CCPoint at, int selectedIndex)
    : ItemGridPanel("UI/a/a200.png", itemGridAt(at, {{15, 10}, {540, 335}}, 6, 85, {2, 8}), selectedIndex) {
    m_timeLabel = add(this, make<CCLabelBMFont>("", "fonts/arial16.fnt"), {577, 25});
    m_timeCaption = addLabel(this, game_str("dialog.storage.timeup"), {577, 43}, White, 15);
    m_timeCaption->setVisible(false);
    schedule(&ItemScroll1::updateTimer, 1);
}

// The wait grows with the square of the number, then stays constant. Place 3 takes 3 * 2 + 5 = 11
// minutes and place 27 takes 27 * 26 + 5 = 707. From place 28 on it is `LongestCellWait`.
int ItemScroll1::getTimeByCellId(int cellId) { return cellId < 28 ? cellId * (cellId - 1) + 5 : LongestCellWait; }

void ItemScroll1::addToCell(CCMenuItem* cell, const ItemData& item) {
    if (item.countdown.left() > 0) addSprite(cell, "CloseNormal.png", {85, 12})->setScale(1.1f);
}
void ItemScroll1::addFurtherCells(IconGrid& grid) {
    constexpr float scale = 12.f / 13;
    const auto& player = G::charInfo;
    const auto free = [] { return CCReourceManager::spriteWithFile("UI/a/a634.png"); };
    // Show at most 1000 free places. Otherwise a huge number from the server could freeze the game.
    const uint32_t end = std::min(player.storageSize, player.storageUsed + 1000);
    // With 20 places used of 28, this adds 8 cells. If the used count has reached the size, it
    // adds none.
    for (uint32_t i = player.storageUsed; i < end; ++i) grid.addCell(free(), free())->setScale(scale);

    // This cell must be added after all others, because its callback chooses it as `grid.size() -
    // 1`.
    CCMenuItem* opening = grid.addCell(makeSprite("c307_1.png"), makeSprite("c307_1.png"));
    opening->setScale(scale);
    opening->setCallback([this, &grid] {
        if (!grid.isTouchInView()) return;
        grid.choose(grid.size() - 1);
        m_openCell();
    });
    auto* ring = add(opening, make<CCProgressBar>(makeSprite("c307_2.png"), CCProgressBar::Counterclockwise),
                     middle(opening), 1);
    // The ring starts full and stays so without animation if the number of the next place is
    // outside 1 to 50.
    const auto& next = G::s_loadWarehouseCellInfo;
    ring->setPercentage(100);
    if (next.cellId < 1 || next.cellId > 50) return;
    const float whole = 60 * float(getTimeByCellId(int(next.cellId)));
    // Adds the seconds since the message arrived to those elapsed before it, capped so that the
    // remaining time can't be negative. For place 3 the whole is 660 seconds. After 165 of them
    // the ring stands at 25 percent and runs to 100 in the other 495.
    const float done = std::min(whole, float(next.elapsed) + float(Arrived::now() - next.arrived.at));
    ring->setPercentage(100 * done / whole);
    ring->runAction(Do::between(whole - done, 100 * done / whole, 100, {ring, &CCProgressBar::setPercentage}));
}

// A selection of 0 means a cell without an item, for which the card is hidden. The button is
// disabled for items too, so that it doesn't keep the state of the previous one until `onKnown`
// decides.
void ItemScroll1::onChosen() {
    const bool isItem = getSelected() != 0;
    if (!isItem) m_grid->frame()->setScale(0.975f);
    if (m_card) m_card->setVisible(isItem);
    if (m_actionButton) m_actionButton->setEnabled(false);
    // Shows the new item's time at once instead of up to a second later.
    updateTimer(0);
}
// Requires the selected item to be in the store. The details are looked up only for equipment,
// because `&&` stops at other types, and they must be present by then. Level 1 still leaves the
// button disabled.
void ItemScroll1::onKnown() {
    const int type = CCDataTools::getItemInfo(ItemStore::find(getSelected())->itemId).number("type");
    if (m_actionButton)
        m_actionButton->setEnabled(ItemType::isEquipment(type) &&
                                   ItemStore::findDetails(getSelected())->strengthenLevel > 1);
}
void ItemScroll1::updateTimer(float) {
    // There is no item for a free place, which counts as no time left and hides the caption.
    const ItemData* item = ItemStore::find(getSelected());
    const int64_t left = item ? item->countdown.left() : 0;
    m_timeCaption->setVisible(left > 0);
    m_timeLabel->setString(countdownText(left));
}
