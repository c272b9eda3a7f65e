#include "features/city_battle_league/League.h"

#include "app/GlobelValue.h"
#include "state/arena.h"

// Who has not been to the arena yet knows the clock of his own server alone.
int64_t League::now() {
    const int32_t delta = G::s_athleticsFixServerTimeDelta;
    return Arrived::now() + (delta ? delta : G::s_serverTimeDeltaT);
}
