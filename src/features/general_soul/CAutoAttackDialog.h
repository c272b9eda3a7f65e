// Asks the player how many automatic attacks CCGeneralSoulDialog should make.
#pragma once
#include "ui/Dialog.h"

enum AutoAttackMode { AUTO_ATTACK_BY_SOUL, AUTO_ATTACK_BY_MONEY, AUTO_ATTACK_BY_GOLD };

inline constexpr uint32_t SacrificeSilver = 200000;
int64_t prayerGold();

class CAutoAttackDialog : public Dialog {
public:
    CAutoAttackDialog(Callback<int> confirmed, AutoAttackMode mode, const std::string& title);

private:
    // Returns the highest number of attacks that the player can choose.
    int32_t InitExplain(AutoAttackMode mode);
    void UpdateExplain(int count);

    std::array<CCLabel*, 5> m_explanation{};  // the second is the cost, the fourth the count
    int64_t m_costPerAttack = 0;
};
