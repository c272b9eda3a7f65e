// The player rates a general with a tag. He can do this only once for each general. `m_json` contains "generalId", and
// also "evaluateId" when a tag is selected.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCEvaluateHandBookDialog : public CCDialogUiExt<CCEvaluateHandBookDialog> {
public:
    static void openFor(int generalId);
    void chooseTag(int evaluateId);

private:
    enum { CloseButton = 1, EvaluateButton };
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
};
