// Shows a general's bonds with other generals. Each fulfilled condition of a bond makes him stronger.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCGeneralLinkPanle : public CCDialogUiExt<CCGeneralLinkPanle> {
public:
    static CCGeneralLinkPanle* create(int generalId);  // opens the panel on the running scene
    explicit CCGeneralLinkPanle(int generalId);

private:
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int tag) override;
    void initUI();

    const int m_generalId;
    bool m_hasPictures = false, m_listWaits = false;
};
