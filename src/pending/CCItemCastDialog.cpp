/*
 * Hides itself and shows the notice, without keeping the item or the opener.
 */
#include "features/items/CCItemCastDialog.h"

#include "pending/StillToCome.h"

CCItemCastDialog::CCItemCastDialog(uint32_t, CCDialogBase1*) {
    setVisible(false);
    sayStillToCome();
}
