// The kinds of recasting that silver and gold pay for.
#pragma once
#include "ui/Widgets.h"

class CCRebuildEqType : public CCLayer, public Widgets {
public:
    CCRebuildEqType(int kind, Callback<int> chosen);
    static int count();  // of the kinds that the player is offered
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

private:
    void OnClick(int kind) override { m_chosen(kind); }
    CCNode* m_back;
    Callback<int> m_chosen;
};
