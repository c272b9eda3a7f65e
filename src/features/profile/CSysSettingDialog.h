// The game's settings: volumes and switches.
#pragma once
#include "features/profile/CCSysDialog.h"

class CSysSettingDialog : public SystemPage {
public:
    CSysSettingDialog();
    void OnClick(int tag) override;
    void menuCloseCallback(CCObject* sender) override;
    void onExit() override;

private:
    enum Switch { Reports = 2, Downloads, Push, Defaults };
    void addVolume(float barY, float fillY, float knobY, float& volume, void (*apply)(float));

    bool m_mayDownload;  // allows downloads over the mobile network; takes effect when the dialog closes
};
