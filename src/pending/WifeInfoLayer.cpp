/*
 * Constructing the layer already shows the toast; the arguments are unused.
 */
#include "features/family/WifeInfoLayer.h"

#include "pending/StillToCome.h"

WifeInfoLayer::WifeInfoLayer(const std::string&, int, int) { sayStillToCome(); }
