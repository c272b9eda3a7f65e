/*
 * Hides itself on opening and shows the notice.
 */
#include "features/shops/CCSuperBusinessDialog.h"

#include "pending/StillToCome.h"

CCSuperBusinessDialog::CCSuperBusinessDialog() {
    setVisible(false);
    sayStillToCome();
}
