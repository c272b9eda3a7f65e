// Exchanges the soldiers of the general `G::rebuildGeneralId` for two types that the server offers. The player accepts
// the offer or asks for another one.
#pragma once
#include "features/general_training/SoldierTypesPanel.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class RebuildSoilderInfoPanel : public SoldierTypesPanel {
public:
    // If `current` is true, shows the two types of soldiers that the general has. Otherwise shows the two types that
    // the server offers.
    RebuildSoilderInfoPanel(const char* title, bool current);
};

class CCRebuildDialog : public CCDialogBase1 {
public:
    CCRebuildDialog();

private:
    void replace();
    void rebuild();
    void goBack();

    const SoundInUse m_sound{"Sound/18-Rebuild.mp3"};
};
