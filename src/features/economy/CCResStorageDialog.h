// The warehouse: all that the player has and does not wear. Whatever is used there leads to where it is spent.
#pragma once
#include "state/warehouse.h"
#include "ui/CCDialogBase1.h"

class IconGrid;
class ResStorageItemInfoPanel;

class CCResStorageDialog : public CCDialogBase1 {
public:
    // It has sent the player away, and opens again on the next map.
    static inline bool shouldAutoPopUp = false;

    CCResStorageDialog();

private:
    void loadRes();
    void updateList();
    void fill(IconGrid& grid);
    void choose(int index);
    void countTap();
    void updateDoubleDelay(float);

    void OnClick(int) override { JumpToUse(); }
    void JumpToUse();
    void spend(int type);
    void waitUseVipExp();

    static inline float s_scrolled = 0;  // when a thing was last chosen

    IconGrid* m_grid = nullptr;
    std::vector<const G::LoadResWareHouseItem*> m_items;  // in the order of the grid
    ResStorageItemInfoPanel* m_card;
    const int m_firstChoice = G::resStorageIndex;  // every new list begins with it
    const G::LoadResWareHouseItem* m_chosen = nullptr;
    int m_taps = 0;
    bool m_hasChanged = false;  // since it was asked for
};
