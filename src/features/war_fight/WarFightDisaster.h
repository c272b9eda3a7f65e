// The tab of the scourges, which are enemies like bandits. The player searches for them, and fights them for a reward.
#pragma once
#include "features/war_fight/WarFightPage.h"

class WarFightDisaster : public WarFight::Page {
public:
    WarFightDisaster();
    void fightWithGold(uint32_t cityId);

private:
    void updateNums();
    void refreshItems();
    void OnClick(int tag) override;
    void confirm(const std::string& question, int64_t price, Callback<> then);
    void search(int64_t times);
    void fightAll();
    void fightNext(const std::vector<uint32_t>& cityIds, size_t beaten);  // stops when the server refuses a fight
    void found();
    void fought();

    CCMenu* m_menu;
    std::multimap<uint32_t, CCNode*> m_items;  // by city id
    CCLabel *m_freeSearches, *m_vipSearches;
};
