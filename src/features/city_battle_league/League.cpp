#include "features/city_battle_league/League.h"

#include "app/GlobelValue.h"
#include "state/arena.h"

// Uses the clock of the arena's server, which the game knows after a visit to the arena. Before that, uses the clock of
// the player's own server.
int64_t League::now() {
    const int32_t delta = G::s_athleticsFixServerTimeDelta;
    return Arrived::now() + (delta ? delta : G::s_serverTimeDeltaT);
}
