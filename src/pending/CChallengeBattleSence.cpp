/*
 * Shows the notice instead of a battle, and reports the battle layer as closed.
 */
#include "features/campaign_battles/CChallengeBattleSence.h"

#include "engine/Notifications.h"
#include "pending/StillToCome.h"

void CChallengeBattleSence::openChallengeBattleLayer(const std::string&, const std::string& closedNotice,
                                                     const std::string&, const std::string&) {
    sayStillToCome();
    // Posted at once, so that whoever waits for the layer to close can go on. Without it, they
    // would wait forever.
    Notifications::shared().post(closedNotice);
}
