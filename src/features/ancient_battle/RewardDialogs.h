// The small dialogs that list rewards of the ancient battle.
#pragma once
#include "features/ancient_battle/AncientBattle.h"
#include "ui/CCDialogUiExt.h"

// The special rewards that can be won.
class CCAncientBattleRewardDialog : public CCDialogUiExt<CCAncientBattleRewardDialog> {
    void OnInit() override;
    void OnClick(int) override { Close(); }
};

// What has been won, in three sections: the model's "personalReward", "teamReward" and "speclalReward".
class CCAncientBattleRewardExtDialog : public CCDialogUiExt<CCAncientBattleRewardExtDialog> {
public:
    static void addRewardInfoToJsonStr(const AncientBattle::Tally& tally, Json::Value& model, const char* key);

private:
    void OnInit() override;
    void OnClick(int) override { Close(); }
    CCPoint createLable(CCNode* frame, const Json::Value& lines, const char* titleKey, CCPoint at);
};

// The lines of the model's "rewardValue", scrolling.
class CCAncientBattleRewardListDialog : public CCDialogUiExt<CCAncientBattleRewardListDialog> {
    void OnInit() override;
};
