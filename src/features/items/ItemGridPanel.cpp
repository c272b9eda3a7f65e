/*
 * Fills a grid with items and follows the selected one. updateItemList rebuilds the grid and
 * selects a cell again, which leads to choose, just as a tap by the player does. choose stores the
 * index and the id and calls updateItem, which updates the card and waits for the details before
 * it calls onKnown and the follower.
 */
#include "features/items/ItemGridPanel.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "features/items/ItemDetails.h"
#include "features/items/ItemInfoPanel.h"
#include "state/ItemStore.h"
#include "ui/colorOfQuality.h"
#include "web/CCReourceManager.h"

// For a view at {15, 60} and an inset of {2, 2}, `first` becomes {-3, 18}.
IconGrid::Place itemGridAt(CCPoint panel, CCRect view, int columns, float step, CCPoint inset) {
    return {.panel = panel,
            .view = view,
            .columns = columns,
            .cell = {step, 90},
            .iconScale = 0.75f,
            .frameScale = 1.2f,
            .anchor = TopLeft,
            .first = view.origin + CCPoint{inset.x - 20, -inset.y - 40}};
}
void addWearerName(CCNode* picture, const ItemData& item, float y, float size, float scale) {
    // A generalId of 0 means that nobody wears the item; the empty entry then ends the function
    // without a label.
    const CCXMLData general = item.generalId ? CCDataTools::getGeneralInfo(item.generalId) : CCXMLData();
    if (!general) return;
    auto* name = add(picture, make<CCLabel>(general.text("name"), size), {middle(picture).x, y});
    name->setColor(colorOfQuality(general));
    name->setScale(scale);
}

ItemGridPanel::ItemGridPanel(const char* back, const IconGrid::Place& place, int selectedIndex)
    : m_place(place), m_selectedIndex(selectedIndex) {
    if (back) addSprite(this, back, {}, BottomLeft);
}

void ItemGridPanel::updateItemList(const std::vector<ItemData*>& items) {
    const auto fill = [&](IconGrid& grid) {
        for (const ItemData* item : items) {
            const std::string file = "Image/" + CCDataTools::getItemInfo(item->itemId).text("icon");
            // A node can have only one parent, so each of the cell's two pictures needs a sprite
            // of its own.
            const auto icon = [&] { return CCReourceManager::spriteWithFile(file, "d756.png"); };
            addToCell(grid.addCell(icon(), icon(), item->uniqueId), *item);
        }
        addFurtherCells(grid);
    };
    m_grid = IconGrid::replace(m_grid, this, m_place, fill, {this, &ItemGridPanel::choose});
    // The id decides, because the item may have moved: if it goes from cell 4 to cell 2, the index
    // follows. If it is gone, the old index stays and the item now in that place gets selected.
    const auto chosen = std::ranges::find(items, m_selected, &ItemData::uniqueId);
    if (chosen != items.end()) m_selectedIndex = int(chosen - items.begin());
    m_selected = 0;  // stays 0 if the list is empty
    if (m_selectedIndex != NoChoice) m_grid->choose(m_selectedIndex);
}

void ItemGridPanel::choose(int index) {
    m_selectedIndex = index;
    m_selected = m_grid->idAt(index);
    onChosen();
    updateItem();
}
// A selected cell without an item doesn't count as loading.
bool ItemGridPanel::isLoading() const { return ItemStore::find(m_selected) && !ItemStore::findDetails(m_selected); }
void ItemGridPanel::updateItem() {
    if (!ItemStore::find(m_selected)) return;
    // Update the card at once, because its buttons act on the item that it shows. The card also requests the details.
    if (m_card) m_card->updateInfos(m_selected);
    const auto known = [this, asked = m_selected] {
        // The answer may come after the player has selected another item, or after this one has
        // left the storage.
        if (asked != m_selected || !ItemStore::find(asked)) return;
        onKnown();
        m_follower(m_selected);
    };
    // With a card, the request is already on its way, so the last argument prevents a second one.
    withDetails(this, m_selected, known, m_card != nullptr);
}
