// The scene with the resource points of a city, where the players have their bases.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightResScene : public CCScene {
public:
    // Opens the scene, or replaces the open scene of another city.
    static void open(uint32_t cityId);
    explicit WarFightResScene(uint32_t cityId);
    ~WarFightResScene() override;

private:
    const uint32_t m_cityId;
};

// A box that offers to found a base in this city.
class WarFightCreateBaseNotice : public WarFight::Popup {
public:
    explicit WarFightCreateBaseNotice(uint32_t cityId);
    static bool isOpen() { return s_open && s_open->getParent(); }
    static void closeNeedless();  // closes the offer to found a base, unless its request is still unanswered
    static void createBase();     // presses this box's button, if the box is open

private:
    void menuCreateBase();
    void onOk();
    void createBaseRes();

    static inline Weak<WarFightCreateBaseNotice> s_open;
    const uint32_t m_cityId;
};
