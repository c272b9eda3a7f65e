// The two types of soldiers that a general can lead, and how good the chosen one is. He fights with one of them; the
// better ones can be reinforced.
#pragma once
#include "features/general_training/SoldierGrades.h"

class GeneralReinforcedPanel;

class GeneralSoldiersPanel : public CCLayer, public Widgets {
public:
    GeneralSoldiersPanel();
    void updateGeneralSoldiers(uint32_t generalId);

private:
    enum { SetDefault = 2, Strengthen };

    void OnClick(int tag) override;
    void menuSoldierCallback(CCObject* sender);
    void choose(CCMenuItem* button);
    void refresh() { updateGeneralSoldiers(m_generalId); }
    void onCancel();

    struct Type {
        CCMenuItem* button;
        CCLabel* name;
        CCNode* picture = nullptr;
    };
    uint32_t m_generalId = 0, m_shownType = 0;
    Type m_types[2];
    bool m_canStrengthen = false;
    CCMenuItem *m_defaultButton, *m_strengthenButton;
    CCLabel *m_categoryLabel, *m_descriptionLabel;
    SoldierGrades m_grades;
    GeneralReinforcedPanel* m_reinforcedPanel = nullptr;
};
