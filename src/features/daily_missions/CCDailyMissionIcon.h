// The hub of the daily activities: a strip of icons, each the way into one of them.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCDailyMissionIcon : public CCDialogUiExt<CCDailyMissionIcon> {
public:
    static constexpr const char* Pictures = "UI/a/a{546_2,807-809}.png";  // to be fetched before it opens

    void openOn(CCNode* scene);  // one that does not run yet

private:
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int) override { Close(); }
    bool OnCmdIdObserver(int id) override;
};
