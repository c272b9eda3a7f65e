// The small dialogs that list rewards of the ancient battle.
#pragma once
#include "features/ancient_battle/AncientBattle.h"
#include "ui/CCDialogUiExt.h"

// Lists the special rewards of the ancient battle.
class CCAncientBattleRewardDialog : public CCDialogUiExt<CCAncientBattleRewardDialog> {
    void OnInit() override;
    void OnClick(int) override { Close(); }
};

// Lists what the player has won, in three sections. They are the fields "personalReward", "teamReward" and
// "speclalReward" of the dialog's JSON model.
class CCAncientBattleRewardExtDialog : public CCDialogUiExt<CCAncientBattleRewardExtDialog> {
public:
    static void addRewardInfoToJsonStr(const AncientBattle::Tally& tally, Json::Value& model, const char* key);

private:
    void OnInit() override;
    void OnClick(int) override { Close(); }
    CCPoint createLable(CCNode* frame, const Json::Value& lines, const char* titleKey, CCPoint at);
};

// Shows the lines in the field "rewardValue" of the dialog's JSON model, in a scrolling list.
class CCAncientBattleRewardListDialog : public CCDialogUiExt<CCAncientBattleRewardListDialog> {
    void OnInit() override;
};
