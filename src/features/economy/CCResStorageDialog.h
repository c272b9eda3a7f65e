// The warehouse of resources and materials.
#pragma once
#include <optional>

#include "state/warehouse.h"
#include "ui/CCDialogBase1.h"

class IconGrid;
class ResStorageItemInfoPanel;

class CCResStorageDialog : public CCDialogBase1 {
public:
    // True if the warehouse has sent the player to another scene. The next map then opens the warehouse again.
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

    static inline float s_scrolled = 0;  // the scroll position at the last selection

    IconGrid* m_grid = nullptr;
    std::vector<G::LoadResWareHouseItem> m_items;  // in the same order as the cells of the grid
    ResStorageItemInfoPanel* m_card;
    const int m_firstChoice = G::resStorageIndex;  // the cell that is selected in each new list, if it exists
    std::optional<G::LoadResWareHouseItem> m_chosen;
    int m_taps = 0;
    // True if `loadRes` was called while a request was unanswered. After the answer, the warehouse is requested again.
    bool m_hasChanged = false;
};
