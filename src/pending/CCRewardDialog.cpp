/*
 * Hides itself and shows the notice, for any kind of reward.
 */
#include "features/rewards/CCRewardDialog.h"

#include "pending/StillToCome.h"

CCRewardDialog::CCRewardDialog(int) {
    setVisible(false);
    sayStillToCome();
}
