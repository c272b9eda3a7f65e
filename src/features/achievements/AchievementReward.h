// The rewards of one campaign's achievements. One button draws all that are reached, one after the other.
#pragma once
#include "ui/Widgets.h"

class CCLabelBMFont;
class CCNoticeLayer;

class AchievementReward : public CCNode, public Widgets {
public:
    // What the server refuses may be the player's already: `reload` asks for the sheet anew.
    AchievementReward(bool isHard, Callback<> reload);
    void updataReward(int campaignId, const CCXMLData& sheet);

private:
    struct Row {
        uint32_t needScore;
        CCNode *score, *description;
        CCMenuItem* button;  // shown while it can be drawn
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
