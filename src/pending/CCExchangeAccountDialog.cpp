/*
 * Builds an empty dialog, without a notice, and ignores its argument.
 */
#include "login/CCExchangeAccountDialog.h"

CCExchangeAccountDialog::CCExchangeAccountDialog(bool) {}
