// Replies that a button waits for, and of which nothing is kept yet. Whoever builds the screen that reads one takes its
// row out of here.
#include "net/Handlers.h"

static const Handlers NAMELESS{
    mark(S_2_C_ENTER_TRAVEL_WORLD),          // s_enterTravelWorld
    mark(S_2_C_CROSS_INSTANCE_PLAYER_INFO),  // s_crossInstancePlayerInfo
};
