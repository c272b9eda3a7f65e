// Call this right after a request that may change the player's fight force. As soon as it changes, the screen shows how
// it rises or falls, even if another screen is open by then.
//     request(message, {REPLY}, &CCEquipmentDialog::changed, Quietly);
//     tellForceChange();
// If you pass an earlier value as `before`, the change since then is shown, too.
#pragma once
#include "config/lookups/fightForce.h"

void tellForceChange(int32_t before = CCDataTools::resetFormationPower());
