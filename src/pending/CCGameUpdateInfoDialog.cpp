/*
 * Builds an empty dialog and never calls the `onSkipUpdate` it is given.
 */
#include "web/CCGameUpdateInfoDialog.h"

CCGameUpdateInfoDialog::CCGameUpdateInfoDialog(onSkipUpdate*) {}
