// The amount of one exchange is chosen with a slider: two of the one material for one of the other. The model's
// "clickIndex" is the offer.
#pragma once
#include "config/Reward.h"
#include "ui/CCDialogUiExt.h"

class Slider;

class CCMaterialSingleExchangeDialog : public CCDialogUiExt<CCMaterialSingleExchangeDialog> {
    void OnInit() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;

    void answered();
    void buildSlider(CCNode* panel);
    void updatePress(float part);
    void updateExchangeNum(int64_t given);

    Reward m_displaceInfo, m_replaceInfo;
    CCLabel* m_exchangeLabel = nullptr;  // missing where a material is not a special one
    Slider* m_slider = nullptr;
    int32_t m_ident = 0, m_exchangeNum = 0;
};
