// Shows one army or reserve, and sells improvements for it.
#pragma once
#include "features/war_fight/WarFightPage.h"
#include "ui/CCDialogBase2.h"

class WarFightOperationDialog : public CCDialogBase2 {
public:
    static void open(uint32_t armyId, bool isReserve);  // does nothing if the player doesn't have this army
    WarFightOperationDialog(uint32_t armyId, bool isReserve);

private:
    void showFacts(float = 0);
    void OnClick(int tag) override;
    void cure(uint32_t injury);
    void buy(const auto& army, int kind);

    const uint32_t m_armyId;
    const bool m_isReserve;
    std::vector<CCLabel*> m_facts;
    CCMenuItem* m_cure = nullptr;  // null for a reserve, whose dialog has no such button
};
