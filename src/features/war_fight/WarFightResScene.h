// The resource points of one city, on which the players keep their bases. It is pushed over the war map.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightResScene : public CCScene {
public:
    // Over the war map, where it takes the place of another city's.
    static void open(uint32_t cityId);
    explicit WarFightResScene(uint32_t cityId);
    ~WarFightResScene() override;

private:
    const uint32_t m_cityId;
};

// Offers a base to a player who has none there.
class WarFightCreateBaseNotice : public WarFight::Popup {
public:
    explicit WarFightCreateBaseNotice(uint32_t cityId);
    static bool isOpen() { return s_open && s_open->getParent(); }
    static void closeNeedless();  // where the player turns out to have one
    static void createBase();     // as the button of the open one does

private:
    void menuCreateBase();
    void onOk();
    void createBaseRes();

    static inline Weak<WarFightCreateBaseNotice> s_open;
    const uint32_t m_cityId;
};
