// A card about the general of a troop, with his soldiers and his morale.
#pragma once
#include "ui/Widgets.h"

class CCProgressBar;
struct BattleTroop;

class BattleGeneralPanel : public CCNode, Widgets {
public:
    // Null if the troop has no soldiers or its general isn't in the table.
    static BattleGeneralPanel* of(const BattleTroop& troop);
    explicit BattleGeneralPanel(const BattleTroop& troop);
    void update(float) override;  // shows the troop's current numbers

private:
    struct Bar {
        CCProgressBar* fill;
        CCTextNode* number;
    };
    Bar addBar(const char* key, float y, const char* fill);

    const BattleTroop& m_troop;
    CCSprite* m_panel;
    Bar m_soldiers, m_morale;
};
