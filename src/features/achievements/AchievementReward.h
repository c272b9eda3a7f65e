// The rewards for the achievements in one campaign, with a button that claims them.
#pragma once
#include "ui/Widgets.h"

class CCLabelBMFont;
class CCNoticeLayer;

class AchievementReward : public CCNode, public Widgets {
public:
    // If the server refuses a reward, the player may already have it. `reload` then requests the data of the selected
    // campaign again.
    AchievementReward(bool isHard, Callback<> reload);
    void updataReward(int campaignId, const CCXMLData& sheet);

private:
    struct Row {
        uint32_t needScore;
        CCNode *score, *description;
        CCMenuItem* button;  // visible if the score suffices and the reward isn't claimed yet
        void markDrawn();
    };
    Piece describe(const CCXMLData& reward) const;
    void OnClick(int row) override;
    void menuOneKeyCallback();
    void waitRes(int campaignId, uint32_t needScore);

    const bool m_isHard;
    const Callback<> m_reload;
    int m_campaignId = 0;
    std::vector<Row> m_rows;
    CCNode* m_list = nullptr;
    CCLabelBMFont* m_score;
    CCNoticeLayer* m_notices;
};
