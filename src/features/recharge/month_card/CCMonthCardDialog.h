// The two month cards side by side. One that runs has rewards to claim every day, the other can be bought.
#pragma once
#include <array>
#include <set>

#include "config/Reward.h"
#include "ui/CCDialogUiExt.h"

class CCMonthCardDialog : public CCDialogUiExt<CCMonthCardDialog> {
private:
    struct Card {
        int money = 0, gold = 0;
        std::vector<std::optional<Reward>> rewards;  // one that cannot be read keeps its place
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
    static inline std::set<int> s_claims;  // without an answer; the dialog may have been opened anew since
};
