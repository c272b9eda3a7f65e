// In this dialog, the player chooses the utensils that help all his troops, and combines equal ones.
#pragma once
#include "features/items/ItemDrag.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCNoticeLayer;
class ItemInfoPanel;
class ItemSlot;
class UtensilsScroll;

class CCGenralFightEq : public CCDialogBase1 {
public:
    CCGenralFightEq();

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override { m_drag.drop(); }

private:
    enum Tag { EquipTab = 1, ComposeTab, PutOn, TakeOff, AutoUse, Compose };
    void OnClick(int tag) override;
    void showPage(int tab);
    CCNode* addPage(const char* back, const char* hintKey);
    void update();
    void notify(const char* key, const char* color);
    void choose(size_t place);
    size_t placeUnder(const CCTouch* touch) const;

    void put(size_t place, uint32_t uniqueId);
    void take(size_t place);
    void moved(size_t place, uint32_t uniqueId, int result);
    void compose();
    void composed();
    void composeAll();

    // The first two places hold the utensils to combine, the other three those in use. `wornItems` in the player's
    // record has the same order.
    static constexpr size_t FirstInUse = 2, Nowhere = 5;
    std::array<ItemSlot*, 5> m_slots;
    size_t m_chosen = Nowhere, m_dragFrom = Nowhere;
    ItemInfoPanel* m_card;
    UtensilsScroll* m_items;
    CCNoticeLayer* m_notices;
    CCNode *m_equipPage, *m_composePage;
    CCMenuItem *m_equipTab, *m_composeTab, *m_composeButton;
    ItemDrag m_drag{{.sideways = 20, .upDown = 30, .scale = 0.9f, .scaleOnTarget = 0.7f, .opacity = 210, .z = 200}};
    SheetInUse m_effectSheet{"Image/UtensilsEffect.plist"};
    SoundInUse m_adornSound{"Sound/26-Adorn.mp3"}, m_composeSound{"Sound/20-Reincarnation.mp3"};
};
