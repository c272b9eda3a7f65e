// The player's armies in the dialog of a city, one place for each of his bases. He ticks those that are to march.
#pragma once
#include <map>

#include "features/war_fight/WarFight.h"

class WarFightCityArmyNode;

class WarFightCityArmyInfoView : public CCNode, public Widgets {
public:
    // `changed` is called when an army has come or gone.
    WarFightCityArmyInfoView(uint32_t cityId, CCMenuItem* chooseAllBox, Callback<> changed);
    void updateArmyInfoView();
    void chooseAll(bool chosen);
    std::vector<uint32_t> chosenArmies() const;

private:
    friend class WarFightCityArmyNode;
    CCSize addSlots(WarFight::ScrollList& list, CCNode* top);
    void follow(float);
    void choiceChanged();
    void askToHurry(uint32_t armyId);
    void hurry(uint32_t armyId);
    void arrived();

    const uint32_t m_cityId;
    CCMenuItem* const m_chooseAllBox;
    const Callback<> m_changed;
    std::map<uint32_t, WarFightCityArmyNode*> m_nodes;
    std::vector<uint32_t> m_places;
};
