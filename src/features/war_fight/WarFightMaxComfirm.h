// Buys the wins, or both boosts, of all armies or all reserves, as far as the food or the gold goes.
#pragma once
#include <deque>

#include "features/war_fight/WarFightPage.h"

class WarFightMaxComfirm : public Dialog {
public:
    static void open(bool isReserve, int kind);
    // Opens it for the armies that are not fighting, or says why there is nothing to buy.
    static void offerForArmies(bool boosts);
    WarFightMaxComfirm(bool isReserve, int kind);

private:
    void updateNotice();
    void sendMsg();
    void finish();

    const bool m_isReserve, m_isBoosts;
    std::deque<WarFight::Purchase> m_queue;
    std::vector<std::pair<WarFight::Purchase, int32_t>> m_goals;  // and the levels that they lead to
    CCMenuItem* m_goldToggle;
    CCLabel *m_notice, *m_warning;
};
