// Shows the total bonuses of all horses that the player owns.
#pragma once
#include "ui/CCDialogUiExt.h"

class HorseInfoDialog : public CCDialogUiExt<HorseInfoDialog> {
    using Rows = std::vector<std::pair<std::string, std::string>>;  // each row has a name and a value

    void OnInit() override;
    void OnClick(int) override { Close(); }
    void initUI();
    void addColumn(float x, const char* titleKey, const Rows& rows, const char* strip, float nameX, float valueX);

    CCSprite* m_panel = nullptr;
};
