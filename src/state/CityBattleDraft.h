#pragma once

// True if the player stands on a tile where he can draft soldiers.
bool canDraftInCityBattle();
