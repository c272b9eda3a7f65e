// Which reward a slot of the special battle pays. The model has "curIndex", and in "rwardStr" each option's "img",
// "name" and "num".
#pragma once
#include "ui/CCDialogUiExt.h"

class CCSpecialBattleSelectRewardDialog : public CCDialogUiExt<CCSpecialBattleSelectRewardDialog> {
    void OnInit() override;
    void OnClick(int tag) override;
    void markCard(int index);

    std::vector<CCNode*> m_marks;
    int m_selectedIndex = -1;
};
