/*
 * Skips the animation of a battle: it starts the replay without preloading, shows the first round
 * and opens the result straight away.
 */
#include "scenes/battle/CCPersonerBattleLayer.h"

void CCPersonerBattleLayer::actionPreLoading(float) {
    // Without this, the timer would start the replay again on each call.
    unschedule(&CCPersonerBattleLayer::actionPreLoading);
    startReplay();
}
void CCPersonerBattleLayer::actionPerform(float) {
    isPlaying = true;
    showReportRound(1);
    openResultDialog();
}
