// Lets the player choose the reward of a slot in the special battle. The dialog's JSON model has "curIndex", and in
// "rwardStr" the "img", "name" and "num" of each option.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCSpecialBattleSelectRewardDialog : public CCDialogUiExt<CCSpecialBattleSelectRewardDialog> {
    void OnInit() override;
    void OnClick(int tag) override;
    void markCard(int index);

    std::vector<CCNode*> m_marks;
    int m_selectedIndex = -1;
};
