// The moving figures on the field of the world boss. They are only decoration.
#pragma once
#include <array>

#include "ui/ScreenMedia.h"
#include "ui/Widgets.h"

class WorldBossSprite : public CCSprite {
public:
    enum EMActionType { ACTION_WAIT = 10, ACTION_DIE, ACTION_ATTACK };
    void playBossActionByType(EMActionType type, bool skill = false);

private:
    void playBossAction(const std::string& action, int frames);
    void waitPlayWait(float) { playBossActionByType(ACTION_WAIT); }
};

// Shows the boss, up to seven soldiers who march in and are killed, and a crowd of players. The first figure in the
// crowd is the player himself.
class BossField : public CCNode {
public:
    explicit BossField(CCNode* backdrop);

    void charge();
    void comeHome();
    void strikeBack() { m_boss->playBossActionByType(WorldBossSprite::ACTION_ATTACK); }

private:
    void updateBing(float);
    void updateAutoBattleBossAction(float);
    void fall(size_t place);

    const std::array<SheetInUse, 9> m_sheets;
    CCNode* const m_backdrop;
    WorldBossSprite* m_boss;
    CCSprite* m_player = nullptr;
    std::array<CCSprite*, 7> m_soldiers{};
};
