/*
 * Shows the notice on entering, and changes no scene.
 */
#include "scenes/CCSeaTradeSence.h"

#include "pending/StillToCome.h"

void CCSeaTradeSence::enter() { sayStillToCome(); }
