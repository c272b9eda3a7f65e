// The menu over the map of a running city battle.
#pragma once

class CityBattleMenuLayer {
public:
    // Soldiers can be conscripted where the player stands: in his side's camp and at its gates that still hold.
    static bool isCanZB();
};
