// Opens the handbook: downloads the pictures, opens CCHandBookDialog, and closes itself.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCHandBookDialogExt : public CCDialogUiExt<CCHandBookDialogExt> {
    void OnInit() override;
    void OnInitUI();
};
