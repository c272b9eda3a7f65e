// The player selects the bloodline that the stable shows. A tap beside the list closes it.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCHorseListDialog : public CCDialogUiExt<CCHorseListDialog> {
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnDragEnd(int, CCPoint at) override;

    CCSprite* m_panel = nullptr;
};
