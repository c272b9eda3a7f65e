/*
 * Builds an empty guide and leaves the given scene alone.
 */
#include "features/newbie_guides/NewBieGuideDialog.h"

NewBieGuideDialog::NewBieGuideDialog(CCScene*) {}
