// The text colour that stands for a quality, like the quality of an item.
#pragma once
#include "config/CCDataTools.h"
#include "config/lookups/types.h"

inline ccColor3B colorOfQuality(int quality) {
    return CCDataTools::getColorCCC3(CCDataTools::getQualityColor(quality));
}
inline ccColor3B colorOfQuality(const CCXMLData& entry) { return colorOfQuality(entry.number("qualityType")); }
