// Gifts for a player who returns after a long time: for the days on which he logs in, and for what he does.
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
    bool OnCmdIdObserverImmediately(int id) override;
    void redraw();
    void createBoxItem(CCMenu* menu, CCPoint at, int days);
    void dayDrawn();
    void eventDrawn();
    void showRewardStr(const CCXMLData& row);

    CCLabel* m_leftTimeLabel = nullptr;
    std::optional<CCPoint> m_scrolled;  // the scroll position of the list, to restore it after a rebuild
};
