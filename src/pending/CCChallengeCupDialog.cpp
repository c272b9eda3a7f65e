/*
 * Hides itself at once, so that only the notice is seen.
 */
#include "features/challenge_cup/CCChallengeCupDialog.h"

#include "pending/StillToCome.h"

CCChallengeCupDialog::CCChallengeCupDialog(int) {
    setVisible(false);
    sayStillToCome();
}
