// The player ticks the generals for new armies or reserves. The dialog sends one request after the other.
#pragma once
#include "features/war_fight/WarFightPage.h"

class WarFightCreateArmy : public WarFight::Page {
public:
    static void open(uint32_t cityId, bool isReserve, Callback<> created);
    WarFightCreateArmy(uint32_t cityId, bool isReserve, Callback<> created);

private:
    void loadGenerals();
    CCSize addGenerals(WarFight::ScrollList& list, CCNode* top);
    void updateCityName(int cityId);
    void updatArmyNum();
    int64_t freePlaces() const;
    void toggle(uint32_t generalId);
    void menuItemChooseAll();
    void showTicks();
    void createArmy();
    void created();

    struct Row {
        uint32_t generalId;
        bool canLead;
        CCNode* mark;
    };
    const bool m_isReserve;
    const Callback<> m_created;
    uint32_t m_cityId = 0;
    int64_t m_spentFood = 0;
    std::vector<Row> m_rows;
    std::vector<uint32_t> m_ticked;  // ids of the ticked generals; their armies are created in this order
    CCLabel *m_cityName, *m_count;
    CCMenuItem* m_chooseAll = nullptr;
};
