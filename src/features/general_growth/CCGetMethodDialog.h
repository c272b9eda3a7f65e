// Tells where an item is to be found: `itemId` in its model.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCGetMethodDialog : public CCDialogUiExt<CCGetMethodDialog> {
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int) override { Close(); }

    int m_itemId = 0;  // 0 where the tables have no such item
};
