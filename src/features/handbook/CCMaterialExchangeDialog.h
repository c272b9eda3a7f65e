// The player exchanges special materials, like buns and meat, for others. "clickIndex" in `m_json` is the selected
// offer.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMaterialExchangeDialog : public CCDialogUiExt<CCMaterialExchangeDialog> {
public:
    void chooseOffer(int ident);

private:
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int tag) override;
    void OnInitUI();
};
