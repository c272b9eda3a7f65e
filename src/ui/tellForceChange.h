// Call this right after a request that may change the player's fight force. If it changes within five seconds, a panel
// shows the change:
//     request(message, {REPLY}, &CCEquipmentDialog::changed, Quietly);
//     tellForceChange();
// If you pass an earlier value as `before`, the change since then is shown, too.
#pragma once
#include "state/fightForce.h"

void tellForceChange(int32_t before = CCDataTools::resetFormationPower());
