// Shows the text of a letter, and its attachments below.
#pragma once
#include "state/Reward.h"
#include "ui/CCDialogViewUiExt.h"

// Reads the attachments from JSON. For example, {"1": 5000, "6": [[3, 1], [4, 2]]} means 5000 silver, one item with the
// id 3, and two with the id 4. An attachment that can't be shown becomes a reward without a name.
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
