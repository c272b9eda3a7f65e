/*
 * Hides the dialog and shows the "still to come" notice instead.
 */
#include "features/trials_tower/CAutoEnterTowerDialog.h"

#include "pending/StillToCome.h"

CAutoEnterTowerDialog::CAutoEnterTowerDialog(CCTowerFightDialog*) {
    setVisible(false);
    sayStillToCome();
}
