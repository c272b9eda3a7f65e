// Welcomes a player who was away for long: gifts for the days that he logs in again, and for what he does.
#pragma once
#include <optional>

#include "ui/CCDialogUiExt.h"

class CCPlayerBackDialog : public CCDialogUiExt<CCPlayerBackDialog> {
public:
    CCPlayerBackDialog();

private:
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnTick() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    void redraw();
    void createBoxItem(CCMenu* menu, CCPoint at, int days);
    void dayDrawn();
    void eventDrawn();
    void showRewardStr(const CCXMLData& row);

    CCLabel* m_leftTimeLabel = nullptr;
    std::optional<CCPoint> m_scrolled;  // where the list is
};
