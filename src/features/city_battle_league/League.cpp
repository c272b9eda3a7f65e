#include "features/city_battle_league/League.h"

#include "app/GlobelValue.h"
#include "state/arena.h"

// The clock of the server that holds the contests is known after a visit to the arena. Until then, use that of the
// player's own server.
int64_t League::now() {
    const int32_t delta = G::s_athleticsFixServerTimeDelta;
    return Arrived::now() + (delta ? delta : G::s_serverTimeDeltaT);
}
