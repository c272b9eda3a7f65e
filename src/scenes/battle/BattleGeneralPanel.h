// Who leads a troop of a replayed battle, and how it stands while the battle goes on.
#pragma once
#include "ui/Widgets.h"

class CCProgressBar;
struct BattleTroop;

class BattleGeneralPanel : public CCNode, Widgets {
public:
    // Null where the table does not know him.
    static BattleGeneralPanel* of(const BattleTroop& troop);
    explicit BattleGeneralPanel(const BattleTroop& troop);
    void update(float) override;  // to the troop's present numbers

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
