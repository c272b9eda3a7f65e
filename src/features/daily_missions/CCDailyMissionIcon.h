// The hub of the daily activities: a dialog with two rows of icons.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCDailyMissionIcon : public CCDialogUiExt<CCDailyMissionIcon> {
public:
    static constexpr const char* Pictures = "UI/a/a{546_2,807-809}.png";  // download them before you open the hub

    void openOn(CCNode* scene);  // opens this menu on `scene`, which needn't be running yet

private:
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int) override { Close(); }
    bool OnCmdIdObserver(int id) override;
};
