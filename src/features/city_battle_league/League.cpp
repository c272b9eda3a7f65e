#include "features/city_battle_league/League.h"

#include "state/arena.h"
#include "state/GlobelValue.h"

// Prefers the clock of the arena's server to that of the player's own server.
int64_t League::now() {
    const int32_t delta = G::s_athleticsFixServerTimeDelta;
    return Arrived::now() + (delta ? delta : G::s_serverTimeDeltaT);
}
