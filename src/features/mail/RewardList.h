// The text of a letter, and below it what comes with it.
#pragma once
#include "ui/CCDialogViewUiExt.h"

struct MailReward {
    std::string icon, name;  // empty where there is nothing to show
    ccColor3B color;
    int count = 0;
};
// The attachments are a JSON object of kinds: {"1": 5000, "6": [[3, 1], [4, 2]]} is silver and two items.
std::vector<MailReward> mailRewards(const std::string& attachments);

class RewardList : public CCDialogViewUiExt {
public:
    RewardList(std::string text, const std::string& attachments);
    CCSize OnInit() override;

private:
    void addReward(const MailReward& reward, float top);

    const std::string m_text;
    const std::vector<MailReward> m_rewards;
};
