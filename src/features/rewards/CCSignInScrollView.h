// The calendar of the sign-in: a cell for each day of the month with its reward.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class CCSignInScrollView : public CCDialogViewUiExt {
public:
    CCSignInScrollView() : CCDialogViewUiExt(0, 0) {}

    // Scrolls to the row in which the last signed day would be if the player had missed none.
    void setOffset(int signedDays);
    void setHaveSign(size_t day) {
        if (day < m_marks.size()) m_marks[day]->setVisible(true);
    }

private:
    CCSize OnInit() override;
    void addDay(CCNode* cell, const std::vector<int32_t>& reward);

    std::vector<CCNode*> m_marks;
};
