#include "config/lookups/city.h"

#include "config/CCDataTools.h"

namespace CCDataTools {

CCXMLData getInvestmentTypeXmlNode(int type) { return getType("Invest", type); }
std::vector<CCXMLData> getFindTypeData() { return getTypes("FindType"); }
CCXMLData getFindTypeXmlNode(int type) { return getType("FindType", type); }
std::string getTavernCityNameById(int sceneId) { return getType("TavernScene", sceneId).text("name"); }
CCXMLData getTravelNPCInfoById(int id) { return getEntry(XML_NAME::RichNPC, "", id); }
CCXMLData getTravelInfoById(int id) { return getEntry(XML_NAME::RichMap, "", id, "id"); }
CCXMLData getEmojiCfg(int faceId) { return getType("Face", faceId); }

}  // namespace CCDataTools
