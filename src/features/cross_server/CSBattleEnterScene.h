// Where the battle between servers is joined.
#pragma once

class CSBattleEnterScene {
public:
    // In place of the running scene. The map is what the server has assigned.
    static void enter(int mapId);
};
