// The player taps or drags goods to load his ship, and starts the voyage.
#pragma once

#include "features/sea_trade/Cargo.h"
#include "features/sea_trade/SeaList.h"
#include "ui/Dialog.h"

class GoodWharfDialog : public Dialog {
public:
    GoodWharfDialog();
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override { letGo(); }

private:
    CCSprite* addCard(CCNode* parent, int goods, int units, CCPoint at);
    void showCargo();
    void loaded(const char* refusal);
    void unload(size_t hold, int units);
    void askHowMany(int most, Callback<int> then);
    void letGo();
    void sail(bool withWind);
    void leave();

    Cargo m_cargo;
    SeaList* m_list;
    CCNode *m_products, *m_holds, *m_tip, *m_dragged = nullptr;
    int m_goods = -1, m_hold = -1;  // the goods and the hold at which the touch began, -1 for none
    Weak<CCNode> m_box;             // an open question about the cargo or the voyage
    CCPoint m_downAt;
};
