#include "config/lookups/skills.h"

#include "config/CCDataTools.h"

CCXMLData CCDataTools::getMasterHeadById(int headId) { return getEntry(XML_NAME::MajestyHead, "Head", headId); }
