// What all of the player's horses give together.
#pragma once
#include "ui/CCDialogUiExt.h"

class HorseInfoDialog : public CCDialogUiExt<HorseInfoDialog> {
    using Rows = std::vector<std::pair<std::string, std::string>>;  // names and values

    void OnInit() override;
    void OnClick(int) override { Close(); }
    void initUI();
    void addColumn(float x, const char* titleKey, const Rows& rows, const char* strip, float nameX, float valueX);

    CCSprite* m_panel = nullptr;
};
