// Shows the biographies of the bloodlines. The player can only read those of his own horses.
#pragma once
#include <array>

#include "ui/CCDialogUiExt.h"

class HorseMSGDialog : public CCDialogUiExt<HorseMSGDialog> {
public:
    void updateInfo(int bloodId);

private:
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int) override { Close(); }
    void describe(const std::string& text);

    std::array<CCLabel*, 8> m_valueLabels{};
    CCNode* m_infoView = nullptr;
};
