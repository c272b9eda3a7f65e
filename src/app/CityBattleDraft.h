#pragma once

// True if the player can draft soldiers where he stands: in his side's camp, or at one of its gates that isn't
// destroyed.
bool canDraftInCityBattle();
