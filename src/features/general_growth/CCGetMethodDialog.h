// Shows in which campaigns the player can find an item. The dialog's model must contain the item's id as "itemId".
#pragma once
#include "ui/CCDialogUiExt.h"

class CCGetMethodDialog : public CCDialogUiExt<CCGetMethodDialog> {
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int) override { Close(); }

    int m_itemId = 0;  // 0 if the tables have no such item
};
