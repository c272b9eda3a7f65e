// Shows the victories over the army in `G::army` that players have shared in the forum. Each country has a tab.
#pragma once
#include <array>

#include "ui/CCDialogUiExt.h"

class CReportDialog : public CCDialogUiExt<CReportDialog> {
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void getReportData(int country);
    void load(int country);
    void loaded();

    std::array<CCNode*, 3> m_chosenLooks{};  // the highlights of the tabs
};
