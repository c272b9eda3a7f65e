// One of the seven maps of the battle between servers. Each has a scene of its own.
#pragma once
#include "engine/CCDirector.h"

class CSBattleEnterScene : public CCScene {
public:
    explicit CSBattleEnterScene(int mapNo);
    // Joins the battle where the server's last answer has placed the army.
    static void enter();
    // In place of the running scene.
    static void changeMap(int mapNo);
};
