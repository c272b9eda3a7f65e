// A general's soldiers are exchanged for two other types: the server makes an offer, and the player takes it or asks
// for another one. `GlobelValue::rebuildGeneralId` is the general.
#pragma once
#include "features/general_training/SoldierTypesPanel.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class RebuildSoilderInfoPanel : public SoldierTypesPanel {
public:
    explicit RebuildSoilderInfoPanel(const char* title);
    void updateGeneralSoldiers(bool current);  // or those that are offered
};

class CCRebuildDialog : public CCDialogBase1 {
public:
    CCRebuildDialog();

private:
    void replace();
    void rebuild();
    void askForOffer();
    void loadAgain(float);
    void offered();
    void showSoldiers();
    void goBack();

    RebuildSoilderInfoPanel *m_current, *m_offer;
    const SoundInUse m_sound{"Sound/18-Rebuild.mp3"};
};
