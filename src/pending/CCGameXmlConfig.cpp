/*
 * Sets `loadSteps` in one go, without reading any configuration.
 */
#include "config/CCGameXmlConfig.h"

void CCGameXmlConfig::LoadGameXmlConfig() { loadSteps = 88; }
