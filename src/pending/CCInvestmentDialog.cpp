/*
 * Hides itself and shows the notice, for any kind of investment.
 */
#include "features/shops/CCInvestmentDialog.h"

#include "pending/StillToCome.h"

CCInvestmentDialog::CCInvestmentDialog(int) {
    setVisible(false);
    sayStillToCome();
}
