// Pays for the time that the player stays, in stages: the reward of the present one can be taken once its minutes have
// passed.
#pragma once
#include "config/Reward.h"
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
    std::vector<Reward> m_rewards;  // of the stage that the dialog was opened in
};
