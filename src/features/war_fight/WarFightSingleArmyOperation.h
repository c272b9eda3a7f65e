// Buys win levels or boosts for one army or reserve. With each win level, an army can win one more fight in a row.
#pragma once
#include "features/war_fight/WarFightPage.h"

class AmountInput;

class WarFightSingleArmyOperation : public Dialog {
public:
    template <class Army>
    static void open(const Army& army, int kind) {
        constexpr bool isReserve = std::is_same_v<Army, Protocol::WorldCityReserveArmyInfo>;
        addToScene(make<WarFightSingleArmyOperation>(WarFight::Purchase{isReserve, army.armyId, kind, false, 0},
                                                     WarFight::levelOf(army, kind)));
    }
    WarFightSingleArmyOperation(WarFight::Purchase purchase, int32_t level);

private:
    int32_t maximum() const;
    void showCost(int count);
    void useGoldCallback();
    void OnClick(int) override;

    WarFight::Purchase m_purchase;
    const int32_t m_level;
    AmountInput* m_count;
    CCLabel* m_cost;
    CCMenuItem* m_goldToggle;
};
