/*
 * The constructor takes the menu item and does nothing with it.
 */
#include "features/target_tasks/TargetTaskControl.h"

TargetTaskControl::TargetTaskControl(CCMenuItem*) {}
