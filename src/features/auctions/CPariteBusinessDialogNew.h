// Shows an auction between servers, with the lots that end today. The player can bid once on each lot.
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
    bool m_listWaits = false;  // true while the list waits for its pictures
};
