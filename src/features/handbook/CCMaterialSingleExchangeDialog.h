// The player chooses with a slider how much of a material he exchanges. For every two units that he gives, he gets one
// unit of another material. "clickIndex" in `m_json` is the id of the offer.
#pragma once
#include "state/Reward.h"
#include "ui/CCDialogUiExt.h"

class Slider;

class CCMaterialSingleExchangeDialog : public CCDialogUiExt<CCMaterialSingleExchangeDialog> {
    void OnInit() override;
    void OnClick(int tag) override;

    void answered();
    void buildSlider(CCNode* panel);
    void updatePress(float part);
    void updateExchangeNum(int64_t given);

    Reward m_displaceInfo, m_replaceInfo;
    CCLabel* m_exchangeLabel = nullptr;  // null if one of the materials is not a special one
    Slider* m_slider = nullptr;
    int32_t m_ident = 0, m_exchangeNum = 0;
};
