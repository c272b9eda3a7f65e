// The small dialogs that list rewards of the ancient battle.
#pragma once
#include "features/ancient_battle/AncientBattle.h"
#include "ui/CCDialogUiExt.h"

// Lists the special rewards that the team can win.
class CCAncientBattleRewardDialog : public CCDialogUiExt<CCAncientBattleRewardDialog> {
    void OnInit() override;
    void OnClick(int) override { Close(); }
};

// Lists what has been won, in three sections: the model's "personalReward", "teamReward" and "speclalReward".
class CCAncientBattleRewardExtDialog : public CCDialogUiExt<CCAncientBattleRewardExtDialog> {
public:
    static void addRewardInfoToJsonStr(const AncientBattle::Tally& tally, Json::Value& model, const char* key);

private:
    void OnInit() override;
    void OnClick(int) override { Close(); }
    CCPoint createLable(CCNode* frame, const Json::Value& lines, const char* titleKey, CCPoint at);
};

// Shows the lines of the model's "rewardValue" in a scrolling list.
class CCAncientBattleRewardListDialog : public CCDialogUiExt<CCAncientBattleRewardListDialog> {
    void OnInit() override;
};
