#pragma once

// Soldiers can be conscripted where the player stands: in his side's camp and at its gates that still hold.
bool canDraftInCityBattle();
