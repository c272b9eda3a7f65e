// Base class for the pages of the smithy that have slots for items. The server stores what lies in the slots, and
// `G::rebuildEqInfo` is the game's copy.
#pragma once
#include "features/items/ItemInfoPanel.h"
#include "features/items/ItemSlot.h"
#include "net/messages/smithy.h"
#include "state/equipment.h"
#include "ui/ScreenMedia.h"

class CCNoticeLayer;
class IntensifyItemScroll;

class SmithyPage : public CCLayer, public Widgets {
public:
    // Updates the page, unless another page is open. `skipsLocked` leaves items with the advanced lock out of the grid.
    virtual void load(bool skipsLocked);
    void reload();  // loads the slots again; after a refusal the page may be out of date

    ItemSlot* slot(size_t place) const { return m_slots[place]; }
    void putIn(ItemSlot* slot, uint32_t uniqueId);
    void takeOut(ItemSlot* slot);
    // True while the server hasn't answered a change of the slots, a recasting, or the player's decision about its
    // result.
    bool isBusy() const;

protected:
    SmithyPage(IntensifyItemScroll* items, ItemInfoPanel* card, CCNoticeLayer* notices);
    ItemSlot* addSlot(const ItemSlot::Style& style, CCPoint at);

    virtual void updateInfo();  // call it when the slots or the result have changed
    virtual void showPiece(uint32_t uniqueId) = 0;
    // True while the player hasn't accepted or rejected the result of a recasting or of a stone. Until then, he can't
    // change the slots.
    virtual bool awaitsDecision() const = 0;
    // Tells the player that he must decide first. Does nothing on the page for recasting.
    virtual void tellToDecide() const {}
    void OnClick(int tag) override;
    virtual void choose(ItemSlot* slot);
    // True if the item can't lie in the slot. Tells the player why, unless he no longer has the item. The item's
    // details must be known.
    bool refusesItem(const ItemSlot* slot, uint32_t uniqueId) const;
    void refuse(const char* key, const char* color = "0xff0000") const;

    enum Tag { PutIn = 100, TakeOut };
    static constexpr ItemSlot::Style PieceSlot{
        .frame = "d745.png", .scale = 0.75f, .tellsWearer = true, .markScale = 0.88f};

    IntensifyItemScroll* const m_items;
    ItemInfoPanel* const m_card;
    Protocol::Packet_S2C_LoadRebuildInfo& m_info = G::rebuildEqInfo;
    CCSize m_size;
    MyMenuNotPass* m_menu;
    CCMenuItem *m_putInButton, *m_takeOutButton;
    std::vector<ItemSlot*> m_slots;
    ItemSlot* m_chosen = nullptr;
    SoundInUse m_adornSound{"Sound/26-Adorn.mp3"}, m_recastSound{"Sound/20-Reincarnation.mp3"};

private:
    uint8_t numberOf(const ItemSlot* slot) const {
        return slot == m_slots[0] ? Protocol::RecastSlot : Protocol::MaterialSlot;
    }
    void moved(const ItemSlot* slot, uint32_t uniqueId, bool isDone);

    CCNoticeLayer* const m_notices;
    MyMenu* m_slotMenu;
};
