// Shows the two types of soldiers that a general can lead, and the grades of the selected type. The general fights with
// one of the two types.
#pragma once
#include "features/general_training/SoldierTypesPanel.h"

class GeneralReinforcedPanel;

class GeneralSoldiersPanel : public SoldierTypesPanel {
public:
    GeneralSoldiersPanel();
    void updateGeneralSoldiers(uint32_t generalId);

private:
    enum { SetDefault = 2, Strengthen };

    void OnClick(int tag) override;
    void choose(CCMenuItem* button) override;
    void showSoldiers();
    void showUse();
    void onCancel();

    uint32_t m_generalId = 0;
    bool m_canStrengthen = false;
    CCMenuItem *m_defaultButton, *m_strengthenButton;
    GeneralReinforcedPanel* m_reinforcedPanel = nullptr;
};
