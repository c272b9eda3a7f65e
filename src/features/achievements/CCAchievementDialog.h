// The player's achievements in the campaigns: grades to reach, armies to beat, and the rewards for the points.
#pragma once
#include <string>

#include "ui/CCDialogBase1.h"

class AchievementReward;

class CCAchievementDialog : public CCDialogBase1 {
public:
    explicit CCAchievementDialog(bool isHard = false);

private:
    void addCampaigns();
    void select(int row);
    void waitRes();
    void updataEvaluate(const CCXMLData& sheet);
    void updataChallenge(const CCXMLData& sheet);
    void OnClick(int objectId) override;
    CCNode* addPane(const char* picture, const char* title, CCPoint at);

    const bool m_isHard;
    std::vector<std::pair<int, CCMenuItem*>> m_campaigns;
    int m_chosen = 0;
    int m_campaignId = 0;  // the campaign whose achievements are visible
    CCLabel *m_scoreLab, *m_completion;
    CCNode *m_evaluation = nullptr, *m_challenges;
    AchievementReward* m_rewards;
};

// The achievements in the hard campaigns: up to 12 armies to beat, and no grades.
class CCHardAchievementDialog : public CCAchievementDialog {
public:
    CCHardAchievementDialog() : CCAchievementDialog(true) {}
};
