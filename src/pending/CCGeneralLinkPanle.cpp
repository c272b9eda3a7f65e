/*
 * Shows the notice instead of a panel. Callers get null and must check for it.
 */
#include "features/general_training/CCGeneralLinkPanle.h"

#include "pending/StillToCome.h"

CCGeneralLinkPanle* CCGeneralLinkPanle::create(int) {
    sayStillToCome();
    return nullptr;
}
