// The player upgrades the technologies of the academy.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCNoticeLayer;
class IconGrid;
class TechPanel;

class CCTechDialog : public CCDialogBase1 {
public:
    CCTechDialog();

private:
    enum { Upgrade = 1, UpgradeAll = 3 };
    void OnClick(int tag) override;
    void loadTechs();
    void choose(int index);
    const char* obstacle() const;
    void upgrade();
    void upgraded(uint32_t meritBefore);
    // The run may have ended while the dialog waited for the merit to change, so the flag is
    // tested again.
    void upgradeNext() {
        if (m_isUpgradingAll) upgrade();
    }
    void setUpgradingAll(bool on);
    // A single upgrade disables no buttons and opens no progress display, so there is nothing to
    // undo for it.
    void endStalledRun() {
        if (m_isUpgradingAll) setUpgradingAll(false);
    }

    // Null until `loadTechs` has built the grid.
    IconGrid* m_grid = nullptr;
    int m_chosen = 0;  // the index of the selected technology in the grid
    TechPanel* m_panel;
    CCNoticeLayer* m_notices;
    CCMenuItem *m_upgradeButton, *m_upgradeAllButton;
    bool m_isUpgradingAll = false;
    SoundInUse m_levelUp{"Sound/11-Levelup2.mp3"};
};
