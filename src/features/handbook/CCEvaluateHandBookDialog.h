// The player gives a general one tag, once. The model has "generalId", and "evaluateId" when a tag is chosen.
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
