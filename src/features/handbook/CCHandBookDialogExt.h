// The way into the handbook: it fetches the pictures, opens CCHandBookDialog and goes.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCHandBookDialogExt : public CCDialogUiExt<CCHandBookDialogExt> {
    void OnInit() override;
    void OnInitUI();
};
