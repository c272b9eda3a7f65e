// The text of a letter, and below it what comes with it.
#pragma once
#include "config/Reward.h"
#include "ui/CCDialogViewUiExt.h"

// The attachments are a JSON object of kinds: {"1": 5000, "6": [[3, 1], [4, 2]]} is silver and two items.
// What cannot be shown has no name.
std::vector<Reward> mailRewards(const std::string& attachments);

class RewardList : public CCDialogViewUiExt {
public:
    RewardList(std::string text, const std::string& attachments);
    CCSize OnInit() override;

private:
    void addReward(const Reward& reward, float top);

    const std::string m_text;
    const std::vector<Reward> m_rewards;
};
