/*
 * Declares the army page, which one static function can refresh from outside. The weak s_open lets
 * that function do nothing when no page exists.
 */
#pragma once
#include "features/war_fight/WarFightPage.h"

class WarFightArmyInfo : public WarFight::Page {
public:
    WarFightArmyInfo();
    static void updateArmyStatus();  // refreshes the list if this page is open

private:
    CCSize addArmies(WarFight::ScrollList& list, CCNode* top);
    void addArmy(const Protocol::WorldCityArmyInfo& army, const std::vector<std::string>& cells, CCMenuItem* row);
    void timerSchedule(float = 0);
    void OnClick(int tag) override;
    void createArmyCallback();
    void march(uint32_t armyId);
    void onChooseToMove(uint32_t armyId, uint32_t cityId);
    void dispatch(uint32_t armyId, uint32_t cityId);
    void recall(uint32_t armyId);
    void dismiss();
    void buyForAll(bool boosts);
    void switchReports();

    static inline Weak<WarFightArmyInfo> s_open;
    WarFight::RowChoice m_choice;
    WarFight::ScrollList* m_list;
    CCNode* m_reports = nullptr;
    CCMenu* m_menu;
    CCLabel* m_hint;
    // Countdown labels by army id. The rows own the labels, so the map must be emptied and filled
    // again with each rebuild.
    std::map<uint32_t, CCLabelBMFont*> m_countdowns;
};
