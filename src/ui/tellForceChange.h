// Right after a request that may change the player's fight force: counts it up or down on the screen as soon as it has
// changed, whatever is open by then.
//     request(message, {REPLY}, &CCEquipmentDialog::changed, Quietly);
//     tellForceChange();
// With `before` it also tells what has changed since it was so much.
#pragma once
#include "config/lookups/fightForce.h"

void tellForceChange(int32_t before = CCDataTools::resetFormationPower());
