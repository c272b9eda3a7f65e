// Skills, and the portraits of lords.
#pragma once
#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getMasterHeadById(int headId);
}  // namespace CCDataTools
