/*
 * Builds an empty layer, which listens to nothing yet.
 */
#include "features/assistant/CAssistantListennerLayer.h"

CAssistantListennerLayer::CAssistantListennerLayer() {}
