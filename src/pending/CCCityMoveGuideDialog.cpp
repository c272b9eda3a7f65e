/*
 * Hides the guide and shows the notice, whatever number it gets.
 */
#include "features/area/CCCityMoveGuideDialog.h"

#include "pending/StillToCome.h"

CCCityMoveGuideDialog::CCCityMoveGuideDialog(int) {
    setVisible(false);
    sayStillToCome();
}
