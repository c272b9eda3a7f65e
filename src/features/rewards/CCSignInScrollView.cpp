/*
 * Lays out the rewards of a month as a grid with six cells in a row, and gives a cell its icon,
 * its count and a mark that is visible once the day is signed. OnInit adds the cells in the order
 * of the days, so the index in m_marks is the day. setHaveSign relies on that.
 */
#include "features/rewards/CCSignInScrollView.h"

#include "features/rewards/CCSignInDialog.h"
#include "state/presentation.h"
#include "ui/Lists.h"
#include "ui/RewardIcon.h"
#include "ui/ScrolledChoices.h"

static constexpr int DaysInRow = 6, MostBadges = 10;
static constexpr CCSize DayCell{120, 115};

CCSize CCSignInScrollView::OnInit() {
    auto* menu = keptInView(add(m_content, make<ScrolledChoices>()), this);

    const auto rewards = CCSignInDialog::getCurMonthSignInfo();
    for (size_t day = 0; day < rewards.size(); ++day) {
        const auto column = float(day % DaysInRow), row = float(day / DaysInRow);
        CCNode* cell = addTextBtn(menu, {int(day),
                                         {"UI/a/a554_2.png", "UI/a/a554_1.png"},
                                         "",
                                         {80 + DayCell.width * column, -8 - DayCell.height * row}});
        addDay(cell, rewards[day]);
        m_marks.back()->setVisible(CCSignInDialog::isSigned(day));
    }
    // Rounds the rows up: 31 rewards give (31 + 5) / 6 = 6 rows, which are 690 high, and 30
    // rewards give 5.
    return {0, DayCell.height * float((rewards.size() + DaysInRow - 1) / DaysInRow)};
}

void CCSignInScrollView::addDay(CCNode* cell, const std::vector<int32_t>& numbers) {
    const CCSize size = cell->getContentSize();
    const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(numbers[0], numbers[1]);
    addRewardIcon(cell, reward.icon, middle(cell));
    addLabel(cell, to_str(reward.count), {size.width - 20, 30}, {255, 254, 179}, AlignRight, 20);
    const int32_t vipLevel = numbers[2];
    if (vipLevel >= 1 && vipLevel <= MostBadges)
        addSpriteFrame(cell, "d919_" + to_str(vipLevel) + ".png", {7, size.height - 7}, TopLeft);
    m_marks.push_back(addSpriteFrame(cell, "d892.png", middle(cell)));
}

void CCSignInScrollView::setOffset(int signedDays) {
    if (signedDays == 0) return;
    // The count starts at 1, so 6 signed days still belong to row 0 and 7 to row 1.
    const auto row = float((signedDays - 1) / DaysInRow);
    setContentOffset({minOffset().x, minOffset().y + DayCell.height * row});
}
