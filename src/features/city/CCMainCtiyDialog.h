// What a building of the city or the harbour offers.
#pragma once
#include "ui/CCOKDialog.h"

class CCMainCtiyDialog : public CCLayer, public OnOk {
public:
    explicit CCMainCtiyDialog(int building);
    void onOk(bool) override;
};
