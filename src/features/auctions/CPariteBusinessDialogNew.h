// The auction between servers: the lots that end today. The player bids once on each, and sees no other bid before its
// end.
#pragma once
#include "ui/CCDialogUiExt.h"

class CPariteBusinessDialogNew : public CCDialogUiExt<CPariteBusinessDialogNew> {
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnTick() override;
    void OnClick(int) override { Close(); }
    bool OnCmdIdObserver(int id) override;
    void setUI();

    CCLabel* m_countdown = nullptr;
    bool m_listWaits = false;  // for its pictures
};
