// Shows one general: his portrait and his data.
//
//     m_generalPanel = add(this, make<CCGeneralInfoPanel>(), {580, 40}, 5);
//     m_generalPanel->updateGeneralInfo(generalId);
#pragma once
#include "engine/CCLayer.h"
#include "features/general_panels/GeneralView.h"

class TextTip;

class CCGeneralInfoPanel : public CCLayer, public GeneralView {
public:
    // `isInSea` adds an eighth row with the general's level at sea.
    explicit CCGeneralInfoPanel(bool isInSea = false, CCDialogBase1* owner = nullptr);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override { hideTips(); }
    void ccTouchCancelled(CCTouch*) override { hideTips(); }

private:
    void show(const GeneralDetails& general) override;
    void hideTips() override;

    const bool isInSea;
    TextTip* m_skillTip;
};
