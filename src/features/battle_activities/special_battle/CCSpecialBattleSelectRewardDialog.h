// Lets the player choose the reward of a slot in the special battle. The dialog's JSON model contains "curIndex", the
// index of the selected option, and "rwardStr", a list of all options with their "img", "name" and "num".
#pragma once
#include "ui/CCDialogUiExt.h"

class CCSpecialBattleSelectRewardDialog : public CCDialogUiExt<CCSpecialBattleSelectRewardDialog> {
    void OnInit() override;
    void OnClick(int tag) override;
    void markCard(int index);

    std::vector<CCNode*> m_marks;
    int m_selectedIndex = -1;
};
