// What the dialogs of the league share.
#pragma once
#include "engine/geometry.h"
#include "net/messages/city_battle_league.h"

namespace League {

inline constexpr ccColor3B Ivory{255, 255, 185}, Bright{34, 245, 0};

int64_t now();  // by the clock of the server that holds the contests

}  // namespace League
