/*
 * Hides itself and shows the notice, whatever walkthrough is asked for.
 */
#include "features/walkthroughs/CCStrategyDialog.h"

#include "pending/StillToCome.h"

CCStrategyDialog::CCStrategyDialog(int, int, int) {
    setVisible(false);
    sayStillToCome();
}
