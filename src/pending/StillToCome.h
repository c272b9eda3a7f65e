// Tells the player, in a toast, that what he asked for is not built yet.
#pragma once
void sayStillToCome();
