// Buys, improves, sells and exchanges the equipment that lasts for one city battle.
#pragma once
#include "ui/Dialog.h"

class CityBattleMenuLayer;

class CityBattleEqShopDialog : public Dialog {
public:
    // `heldItemId` is the item in the slot that the player has tapped, 0 for an empty slot. `menuLayer` sends the
    // requests.
    CityBattleEqShopDialog(int heldItemId, CityBattleMenuLayer* menuLayer);

private:
    void build();
    void heldItemsChanged();
    CCNode* addItem(CCMenu* menu, int itemId, CCPoint at);
    void select(CCObject* button);
    void showSelected();
    void itemOpCallback();
    CCOKDialog* confirm(std::function<void(CityBattleMenuLayer&)> deal);

    int m_heldItemId;
    const Weak<CityBattleMenuLayer> m_menuLayer;
    int m_selectedItemId = 0;
    CCSprite *m_selection = nullptr, *m_iconFrame = nullptr, *m_rowBars[3]{};
    CCLabel *m_actionLabel = nullptr, *m_buttonLabel = nullptr;
};
