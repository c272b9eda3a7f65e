// The player exchanges his elite cards for rewards.
#pragma once
#include <array>

#include "features/battle_activities/elite_campaign/CCMaxDailog.h"

// CCMaxDailog returns the chosen quantity through `buy`, and `m_pending` tells which of the two
// buttons had asked for it, since the callback carries only a number.
class CCCardDialog : public Dialog, public OnBuyOk {
public:
    // The elite map dialog passes false and -1 when the player taps its card button.
    CCCardDialog(bool automatic, int drawsLeft);

private:
    // `Again` is set to 6 so that the tags 3 to 5 stay free for the three cards, `FirstCard` being
    // 3.
    enum Tag { Buy = 1, Automatic, FirstCard, Again = 6, Skip, Leave };

    void OnClick(int tag) override;
    void buy(int quantity) override;
    void buyCards(int quantity);
    void askForStock(Waiting how);
    void showStock();
    bool refusesWithoutCards();
    void replace(bool automatic, int drawsLeft);

    void drawCard(size_t card);
    void waitUseRes(float);
    void announce();
    void drawn();
    void turnOver(size_t card);
    void objectReset(size_t card);
    void waitFP(float);
    void waitFPEnd(float);
    void waitAutoDo(float);

    bool m_isAutomatic;
    int m_drawsLeft;
    Tag m_pending = Buy;  // the button whose quantity `CCMaxDailog` asks for: `Buy` or `Automatic`
    size_t m_chosen = 0;
    std::array<CCMenuItem*, 3> m_cards;
    std::array<CCSprite*, 3> m_pictures;
    CCMenuItem *m_automaticButton, *m_againButton;
    CCNode* m_skipTick;
    CCLabel* m_stockLabel;
};
