// The list of the kinds of recasting that cost silver or gold.
#pragma once
#include "ui/Widgets.h"

class CCRebuildEqType : public CCLayer, public Widgets {
public:
    CCRebuildEqType(int kind, Callback<int> chosen);
    static int count();  // the number of kinds, which depends on the VIP level
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

private:
    void OnClick(int kind) override { m_chosen(kind); }
    CCNode* m_back;
    Callback<int> m_chosen;
};
