// Shows the ten rewards of a draw as cards.
#pragma once
#include "features/items/CCNewAppointDialog.h"

class CCNew10Choose : public Dialog {
public:
    CCNew10Choose(CCNewAppointDialog* dialog, bool isGold);

private:
    enum { Settings = 5, Again, Leave, Skip };

    void animCallback();
    void reveal();
    void animItemMoveToCallback();
    void OnClick(int tag) override;
    void drawAgain();
    void leave();
    void autoSell(CCNoticeLayer* notices);

    const Weak<CCNewAppointDialog> m_dialog;
    const DrawOffer m_offer;
    CCNoticeLayer* m_notices;
    CCNode *m_glow, *m_cards;
    std::array<CCMenuItem*, 3> m_buttons;
    CCMenuItem* m_skipBox;
    std::vector<DrawnReward> m_rewards;
    size_t m_nextCard = 0;
};
