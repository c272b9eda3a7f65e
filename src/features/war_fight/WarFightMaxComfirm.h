// Buys boosts or win levels for all reserves, or for all armies that aren't fighting. With each win level, an army can
// win one more fight in a row.
#pragma once
#include <deque>

#include "features/war_fight/WarFightPage.h"

class WarFightMaxComfirm : public Dialog {
public:
    static void open(bool isReserve, int kind);
    // Opens the dialog for the armies that aren't fighting, or tells the player why there is nothing to buy.
    static void offerForArmies(bool boosts);
    WarFightMaxComfirm(bool isReserve, int kind);

private:
    void updateNotice();
    void sendMsg();
    void finish();

    const bool m_isReserve, m_isBoosts;
    std::deque<WarFight::Purchase> m_queue;
    std::vector<std::pair<WarFight::Purchase, int32_t>> m_goals;  // each purchase and the level that it should reach
    CCMenuItem* m_goldToggle;
    CCLabel *m_notice, *m_warning;
};
