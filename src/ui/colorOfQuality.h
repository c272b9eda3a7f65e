// The colour for the name of an item or a general. It shows the quality.
#pragma once
#include "config/CCDataTools.h"
#include "config/lookups/types.h"

inline ccColor3B colorOfQuality(int quality) {
    return CCDataTools::getColorCCC3(CCDataTools::getQualityColor(quality));
}
inline ccColor3B colorOfQuality(const CCXMLData& entry) { return colorOfQuality(entry.number("qualityType")); }
