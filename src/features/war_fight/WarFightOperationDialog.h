// One army or reserve: what it has, and what can be bought for it.
#pragma once
#include "features/war_fight/WarFightTab.h"
#include "ui/CCDialogBase2.h"

class WarFightOperationDialog : public CCDialogBase2 {
public:
    static void open(uint32_t armyId, bool isReserve);  // nothing where the player has no such army
    explicit WarFightOperationDialog(const Protocol::WorldCityArmyInfo& army);
    explicit WarFightOperationDialog(const Protocol::WorldCityReserveArmyInfo& reserve);

private:
    void addFacts(uint32_t cityId, const std::array<int32_t, 3>& attributes, const Pieces& values);
    void OnClick(int tag) override;
    void cure(uint32_t injury);
    void buy(const auto& army, int kind);
    void operationCallback();

    const uint32_t m_armyId;
    const bool m_isReserve;
};
