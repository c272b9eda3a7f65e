// One of the seven maps of the battle between servers. Each map has a scene of its own.
#pragma once
#include "engine/CCDirector.h"

class CSBattleEnterScene : public CCScene {
public:
    explicit CSBattleEnterScene(int mapNo);
    // Joins the battle at the place that the server's last answer names.
    static void enter();
    // Replaces the running scene by that of another map.
    static void changeMap(int mapNo);
};
