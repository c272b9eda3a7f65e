// Rewards the player for the minutes that he stays online.
#pragma once
#include "state/Reward.h"
#include "ui/CCDialogUiExt.h"

class CCOnlineRewardDialog : public CCDialogUiExt<CCOnlineRewardDialog> {
public:
    CCOnlineRewardDialog();

private:
    void readRewards();
    void addRewards(int32_t type, const Json::Value& value);
    void OnInit() override;
    void OnTick() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;

    CCMenuItem* m_claimButton = nullptr;
    std::vector<Reward> m_rewards;  // the rewards of the current stage
};
