// The dialog of a city in the war: its owner, its state, and what the player can do there.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightCityArmyInfoView;

class WarFightCityInfo : public Dialog {
public:
    // Without `enemyActionsEnabled`, the player can't attack the city from this dialog.
    WarFightCityInfo(uint32_t cityId, bool enemyActionsEnabled);

private:
    void cityInfoArrived();
    uint32_t owner() const;
    bool isOwn() const { return owner() == WarFight::ownLord(); }
    Pieces facts() const;
    void showFacts();
    void showActions();
    void OnClick(int tag) override;
    void askToDispatch();
    void dispatch(const std::vector<uint32_t>& armyIds);
    void applyForBattle();
    void askPrice();
    void sendApplication(bool isPaid);
    void battleApplyRes();
    void leaveCityMsg(std::string text);

    const uint32_t m_cityId;
    const bool m_enemyActionsEnabled;
    CCMenu *m_menu, *m_actions;
    CCSprite* m_strip;
    std::array<CCLabel*, 6> m_values;
    CCMenuItem *m_buyBoosts, *m_buyWins, *m_chooseAll;
    WarFightCityArmyInfoView* m_armies = nullptr;
};
