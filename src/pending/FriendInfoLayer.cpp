/*
 * Shows the notice when built, without using the friend's details.
 */
#include "features/family/FriendInfoLayer.h"

#include "pending/StillToCome.h"

FriendInfoLayer::FriendInfoLayer(const std::string&, int, int, int) { sayStillToCome(); }
