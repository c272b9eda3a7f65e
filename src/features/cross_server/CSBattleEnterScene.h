// One of the seven maps of the battle between servers.
#pragma once
#include "engine/CCDirector.h"

class CSBattleEnterScene : public CCScene {
public:
    explicit CSBattleEnterScene(int mapNo);
    // Opens the map on which the player's army stands. Call it after the reply to `Packet_C2S_CrossServerBattleAttend`.
    static void enter();
    // Replaces the running scene by the scene of this map.
    static void changeMap(int mapNo);
};
