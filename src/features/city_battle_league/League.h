// The clock and the colours that the league's dialogs share.
#pragma once
#include "engine/geometry.h"
#include "net/messages/city_battle_league.h"

namespace League {

inline constexpr ccColor3B Ivory{255, 255, 185}, Bright{34, 245, 0};

int64_t now();  // the server's time in seconds

}  // namespace League
