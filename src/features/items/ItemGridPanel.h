// A panel with a grid of items. It loads the details of the selected item if they are unknown.
#pragma once
#include "ui/IconGrid.h"

struct ItemData;
class ItemInfoPanel;

// The usual layout of a grid of items. `inset` is the distance between the upper left corners of `view` and of the
// first picture.
IconGrid::Place itemGridAt(CCPoint panel, CCRect view, int columns, float step, CCPoint inset);
// Adds the name of the item's wearer below the picture.
void addWearerName(CCNode* picture, const ItemData& item, float y, float size, float scale);

class ItemGridPanel : public CCLayer, public Widgets {
public:
    // `card` shows the selected item. The follower gets the item's id when the details are known.
    void setItemInfoPanel(ItemInfoPanel* card) { m_card = card; }
    ItemInfoPanel* getItemInfoPanel() const { return m_card; }
    void setFollower(Callback<uint32_t> follower) { m_follower = std::move(follower); }

    static constexpr int NoChoice = -1;
    // If possible, keeps the scroll position and the selection.
    void updateItemList(const std::vector<ItemData*>& items);
    void updateItem();  // call it when the data of the selected item has changed
    uint32_t getSelected() const { return m_selected; }
    bool isLoading() const;  // true while the details of the selected item are unknown
    int getSelectedIndex() const { return m_selectedIndex; }

    // For dialogs that drag items out of the grid. The first function returns the item that the player presses, or 0.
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
    virtual void onChosen() {}  // called when a cell is selected: by the player, or by `updateItemList`
    virtual void onKnown() {}

    IconGrid* m_grid = nullptr;
    ItemInfoPanel* m_card = nullptr;

private:
    void choose(int index);

    const IconGrid::Place m_place;
    Callback<uint32_t> m_follower;
    uint32_t m_selected = 0;  // 0 also if the selected cell has no item
    int m_selectedIndex;
};
