// The player's armies in the dialog of a city. He ticks those that he wants to send there.
#pragma once
#include <map>

#include "features/war_fight/WarFight.h"

class WarFightCityArmyNode;

class WarFightCityArmyInfoView : public CCNode, public Widgets {
public:
    WarFightCityArmyInfoView(uint32_t cityId, CCMenuItem* chooseAllBox);
    void chooseAll(bool chosen);
    std::vector<uint32_t> chosenArmies() const;

private:
    friend class WarFightCityArmyNode;
    CCSize addSlots(WarFight::ScrollList& list, CCNode* top);
    void choiceChanged();
    void askToHurry(uint32_t armyId);
    void hurry(uint32_t armyId);
    void arrived();

    const uint32_t m_cityId;
    CCMenuItem* const m_chooseAllBox;
    std::map<uint32_t, WarFightCityArmyNode*> m_nodes;
};
