// Shows the two month cards. While a card is valid, the player can claim its rewards once a day.
#pragma once
#include <array>
#include <set>

#include "state/Reward.h"
#include "ui/CCDialogUiExt.h"

class CCMonthCardDialog : public CCDialogUiExt<CCMonthCardDialog> {
private:
    struct Card {
        int money = 0, gold = 0;
        // A reward that can't be read has no value here, so that the others keep their places.
        std::vector<std::optional<Reward>> rewards;
    };

    void OnInit() override;
    void OnInitUI();
    void loadCards();
    void readCards();
    void addCard(CCNode* back, CCMenu* menu, int type);
    void createRewardList(CCNode* panel, const Card& card);

    void askToBuy(int type);
    void buyMonthCard(int type, int price);
    void claim(int type);
    bool OnCmdIdObserverImmediately(int id) override;

    Card& cardOf(int type) { return m_cards[type - 1]; }
    std::array<Card, 2> m_cards;
    // The cards whose claimed rewards the dialog hasn't shown yet. Static, because the dialog may close and open again
    // before the reply.
    static inline std::set<int> s_claims;
};
