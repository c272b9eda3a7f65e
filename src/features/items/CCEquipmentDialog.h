// In this dialog, the player gives equipment to his generals, or takes it off.
#pragma once
#include "features/items/ItemDrag.h"
#include "ui/CCDialogBase1.h"
#include "ui/DoubleTap.h"

class CCGeneralsPanel;
class EqItemScroll1;
class ItemInfoPanel;
class MenuLayer;

class CCEquipmentDialog : public CCDialogBase1 {
public:
    CCEquipmentDialog();
    void onEnter() override;
    void onExit() override;
    void updateItems() override;

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override { m_drag.drop(); }

private:
    void OnClick(int tag) override;
    void loadGenerals();
    void listItems(int type);  // 0 for all
    void checkItemStatus(float);

    void equip(uint32_t uniqueId);
    void takeOff(uint32_t uniqueId);
    void change(const auto& message);
    void changed();
    void exchanged(int generalIndex);
    void showError(const char* key, ccColor3B color);

    ItemInfoPanel* m_card;
    CCGeneralsPanel* m_generals;
    MenuLayer* m_slots;
    EqItemScroll1* m_items;
    CCMenuItem *m_allButton, *m_sameTypeButton;

    ItemDrag m_drag{{.sideways = 15, .upDown = 15, .prefersSideways = true}};
    bool m_isFromStore = false, m_isDropUnderWay = false;
    int m_listedType = 0;
    std::vector<std::pair<uint32_t, uint32_t>> m_shown;  // the items and their wearers when `listItems` last ran
    DoubleTap m_taps{0.3};
};
