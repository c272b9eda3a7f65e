// The tab of the scourges: hordes that a search finds at the player's bases, and that he fights for a reward.
#pragma once
#include "features/war_fight/WarFightPage.h"

class WarFightDisaster : public WarFight::Page {
public:
    WarFightDisaster();
    ~WarFightDisaster() override;
    // Meanwhile the news of the scourges are its own; the map hears of them when it closes.
    static bool isOpen() { return s_open && s_open->getParent(); }
    void fightWithGold(uint32_t cityId);

private:
    void updateNums();
    void refreshItems();
    void OnClick(int tag) override;
    void confirm(const std::string& question, int64_t price, Callback<> then);
    void search(int64_t times);
    void fightAll();
    void fightNext(const std::vector<uint32_t>& cityIds, size_t beaten);  // until one is refused
    void found();
    void fought();

    static inline Weak<WarFightDisaster> s_open;
    CCMenu* m_menu;
    std::multimap<uint32_t, CCNode*> m_items;  // by their cities
    CCLabel *m_freeSearches, *m_vipSearches;
};
