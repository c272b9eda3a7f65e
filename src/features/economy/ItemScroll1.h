// The grid of the player's storage. It shows his items, then the free places, then the place that opens next.
#pragma once
#include "features/items/ItemGridPanel.h"

class CCTextNode;

class ItemScroll1 : public ItemGridPanel {
public:
    ItemScroll1(CCPoint at, int selectedIndex);

    void setActionButton(CCMenuItem* button) { m_actionButton = button; }  // enabled only for strengthened equipment
    void setOpenCell(Callback<> open) { m_openCell = std::move(open); }    // runs at a tap on the grid's last cell
    // Returns the length of the countdown that opens this storage place, in minutes.
    static int getTimeByCellId(int cellId);

private:
    void addToCell(CCMenuItem* cell, const ItemData& item) override;
    void addFurtherCells(IconGrid& grid) override;
    void onChosen() override;
    void onKnown() override;
    void updateTimer(float);

    CCMenuItem* m_actionButton = nullptr;
    Callback<> m_openCell;
    CCLabel* m_timeCaption;
    CCTextNode* m_timeLabel;
};
