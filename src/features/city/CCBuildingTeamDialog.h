// Shows the waiting times of the levy, the research, the harvest and the builders.
#pragma once
#include <array>

#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CCLabelBMFont;

class CCBuildingTeamDialog : public Dialog {
public:
    CCBuildingTeamDialog();

private:
    // The parts of a button that change with its state. `addRow` fills them in, and `updateTimer`
    // picks one of the two methods for them.
    struct Row {
        CCMenuItem* button = nullptr;
        CCNode* badge = nullptr;
        CCLabelBMFont* countdown = nullptr;
        CCLabel *ready = nullptr, *spent = nullptr;

        void showWait(const std::string& time, ccColor3B color, bool canBeEnded);
        void showFree(bool isSpent, bool canBePressed);
    };
    struct Look;

    void addRow(int slot, const Look& look, bool isShown);
    void updateTimer(float = 0);
    void OnClick(int slot) override;
    void offerToEnd(int slot);
    void buyBuilder();

    const SheetInUse m_sheet{"Image/harvest.plist"};
    const SoundInUse m_reap{"Sound/15-Reap.mp3"};
    CCMenu* m_menu;
    // Indexed by slot. The last builder has slot 5 + 7 = 12, so 13 entries are needed.
    std::array<Row, 13> m_rows;
    // The number of shown rows so far, from which `addRow` works out the next place.
    int m_cells = 0;
};
