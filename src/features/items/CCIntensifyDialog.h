// In the smithy, the player strengthens equipment, recasts it, or uses stones on it.
#pragma once
#include "features/items/ItemDrag.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCEquipAppend;
class CCNoticeLayer;
class CCRebuildEqPanel;
class IntensifyItemScroll;
class IntensifyPanel;
class ItemInfoPanel;
class ItemSlot;
class SmithyPage;

class CCIntensifyDialog : public CCDialogBase1 {
public:
    CCIntensifyDialog();
    void onExit() override;
    void updateItems() override;

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override { m_drag.drop(); }

private:
    enum Tag { ToEquipment = 1, Strengthening, Recasting, Stones };
    void OnClick(int tag) override;
    void showPage(int tag);
    void openStones();
    SmithyPage* slotPage() const;                                  // the open page if it has slots, or null
    ItemSlot* slotUnder(const CCTouch* touch, bool isDrop) const;  // null if there is none

    ItemInfoPanel* m_card;
    IntensifyItemScroll* m_items;
    IntensifyPanel* m_strengthening;
    CCRebuildEqPanel* m_recasting;
    CCEquipAppend* m_stones;
    CCMenu* m_tabs;
    // The tab that was pressed last. Its page may not be open yet, because the page with the stones waits for replies.
    int m_wanted = Strengthening;
    CCNoticeLayer* m_notices;
    ItemDrag m_drag{{.sideways = 20, .upDown = 20, .scale = 1.2f, .scaleOnTarget = 0.8f, .z = 1988325}};
    ItemSlot* m_dragSlot = nullptr;  // the slot from which a piece is dragged, null for the grid
    SheetInUse m_recastSheet{"Image/Anim/RebuildEq.plist"};
};
