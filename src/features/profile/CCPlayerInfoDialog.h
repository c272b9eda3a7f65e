// The lord's profile: what he owns, his portrait and his titles.
#pragma once
#include "ui/Dialog.h"

class CCLabelBMFont;

class CCPlayerInfoDialog : public Dialog {
public:
    CCPlayerInfoDialog();
    void OnClick(int tag) override;

private:
    void addStocks();
    void addLord();
    void addTitles();
    void selectTitle(uint32_t kind);
    void updateSelectTitle();
    void updateTime(float = 0);

    CCMenu* m_menu;
    CCLabelBMFont* m_clock;
    std::vector<CCMenuItem*> m_titles;
    uint32_t m_wantedTitle = 0;  // the title that the player wants; the server may not have confirmed it yet
};
