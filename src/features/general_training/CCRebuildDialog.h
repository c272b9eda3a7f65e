// A general's soldiers are exchanged for two other types: the server makes an offer, and the player takes it or asks
// for another one. `G::rebuildGeneralId` is the general.
#pragma once
#include "features/general_training/SoldierTypesPanel.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class RebuildSoilderInfoPanel : public SoldierTypesPanel {
public:
    RebuildSoilderInfoPanel(const char* title, bool current);  // or those that are offered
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
