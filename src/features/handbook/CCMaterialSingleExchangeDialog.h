// The amount of one exchange is chosen with a slider: two of the one material for one of the other. The model's
// "clickIndex" is the offer.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMaterialSingleExchangeDialog : public CCDialogUiExt<CCMaterialSingleExchangeDialog> {
    void OnInit() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    int OnDragBegin(CCPoint at) override;
    void OnDraging(int drag, CCPoint at) override;

    void addSlider(CCNode* panel);
    void updatePress(float x);
    void updateExchangeNum(int64_t given);

    std::vector<std::string> m_displaceInfo, m_replaceInfo;  // picture, name and count
    CCSprite *m_sliderBtn = nullptr, *m_sliderBar = nullptr;
    float m_sliderStart = 0;
    CCLabel* m_exchangeLabel = nullptr;  // missing where a material is not a special one
    int32_t m_ident = 0, m_exchangeNum = 0;
};
