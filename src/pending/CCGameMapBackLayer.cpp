/*
 * Stops both timers on their first call, so neither listener runs again until it's scheduled anew.
 */
#include "scenes/CCGameMapBackLayer.h"

void CCGameMapBackLayer::npcListener(float) { unschedule(&CCGameMapBackLayer::npcListener); }
void CCGameMapBackLayer::walletListener(float) { unschedule(&CCGameMapBackLayer::walletListener); }
