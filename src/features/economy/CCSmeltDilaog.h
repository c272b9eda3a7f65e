// The player melts crystals from the trials tower into souls, up to ten at a time.
#pragma once
#include "ui/CCDialogBase1.h"

class CCLabelBMFont;

class CCSmeltDilaog : public CCDialogBase1 {
public:
    CCSmeltDilaog();

private:
    enum Mode : uint8_t { Normal, High, Top };
    void build();
    void load();
    void showSouls();
    void OnClick(int mode) override;
    void melt();
    void melted(uint32_t souls);

    CCLabel* m_soulsLabel = nullptr;
    CCLabelBMFont* m_totalLabel = nullptr;
    CCMenuItem *m_meltButton = nullptr, *m_highBox = nullptr, *m_topBox = nullptr;
    Mode m_mode = Normal;
    bool m_isLoaded = false;  // true when the numbers of crystals and souls have arrived
};
