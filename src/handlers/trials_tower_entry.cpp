#include "state/trials_tower_entry.h"

#include "net/Handlers.h"
#include "state/towers_floors.h"

// Makes the entry dialog open again, because its list may need a new floor. The tower's screen can't do this: the
// player may have left it before this message arrived.
static void pass_trials_tower_layer(const Protocol::Packet_S2C_PassTrialsTowerLayer& message) {
    G::isTowerNextLayer = true;
    const bool isNew = message.floor > G::loadTrialsTowerInfo.topFloor;
    if (isNew) G::curTowerLayerId = -1;  // the list then selects the highest floor
}

static const Handlers NAMELESS{
    keep<&G::enterTrialsTower>(S_2_C_ENTER_TRIALS_TOWER),
    keep<&G::continueRushTower>(S_2_C_CONTINUE_RUSH_TOWER),
    keep<&G::passTrialsTowerLayer, pass_trials_tower_layer>(S_2_C_PASS_TRIALS_TOWER_LAYER),
};
