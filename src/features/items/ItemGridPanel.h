// A panel with a grid of items, one of which is chosen. What is not known yet of the chosen one is asked of the server.
#pragma once
#include "ui/IconGrid.h"

struct ItemData;
class ItemInfoPanel;

// Pictures hang from their upper left corner, the first one `inset` from that of the view.
IconGrid::Place itemGridAt(CCPoint panel, CCRect view, int columns, float step, CCPoint inset);
// Below the picture of an item that somebody wears.
void addWearerName(CCNode* picture, const ItemData& item, float y, float size, float scale);

class ItemGridPanel : public CCLayer, public Widgets {
public:
    // The card that shows the chosen item, and whoever else follows the choice: he is called once all is known of it.
    void setItemInfoPanel(ItemInfoPanel* card) { m_card = card; }
    ItemInfoPanel* getItemInfoPanel() const { return m_card; }
    void setFollower(Callback<uint32_t> follower) { m_follower = std::move(follower); }

    static constexpr int NoChoice = -1;
    // Keeps the place and the choice. Where the chosen item is no longer listed, the one in its place is chosen.
    void updateItemList(const std::vector<ItemData*>& items);
    void updateItem();  // when something about the chosen item has changed
    uint32_t getSelected() const { return m_selected; }
    bool isLoading() const;  // what there is to know of the chosen item
    int getSelectedIndex() const { return m_selectedIndex; }

    // For those that drag items out of the grid.
    uint32_t getOnSelectItem() const { return m_grid ? m_grid->pressed() : 0; }
    void forgetTouch() {
        if (m_grid) m_grid->forgetTouch();
    }

protected:
    ItemGridPanel(const char* back, const IconGrid::Place& place, int selectedIndex);

    void forgetChoice() { m_selectedIndex = NoChoice, m_selected = 0; }
    static void addWearer(CCMenuItem* cell, const ItemData& item) { addWearerName(cell, item, -8, 15, 1.4f); }
    virtual void addToCell(CCMenuItem*, const ItemData&) {}
    virtual void addFurtherCells(IconGrid&) {}
    virtual void onChosen() {}  // by the player, or again in a new list
    virtual void onKnown() {}

    IconGrid* m_grid = nullptr;
    ItemInfoPanel* m_card = nullptr;

private:
    void choose(int index);

    const IconGrid::Place m_place;
    Callback<uint32_t> m_follower;
    uint32_t m_selected = 0;  // also where a cell without an item is chosen
    int m_selectedIndex;
};
