#include "config/lookups/rewards.h"

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"

namespace CCDataTools {

CCXMLData getRewardInfo(int type) { return getType("Cost", type); }
CCXMLData getFamousProperty(int id) { return getEntry(XML_NAME::Famous, "Famous", id); }
CCXMLData getAttStoneInfoById(int id) { return getEntry(XML_NAME::AttStone, "AttStone", id); }
CCXMLData getSkillCardInfoById(int id) { return getEntry(XML_NAME::SkillCard, "SkillCard", id); }
std::string getMaterialName(int id) { return getMaterialInfo(id).text("name"); }
std::string getQualityColor(int quality) { return getType("ItemQuality", quality).text("color"); }

// A kind may have several lists of levels.
CCXMLData getEtchXmlInfo(int type, int id) {
    for (const CCXMLData& kind : getXMLRootData(XML_NAME::Etcheds).children("Etched"))
        if (kind.number("type") == type)
            if (const CCXMLData level = kind.child("Level", "ident", id)) return level;
    return {};
}
std::string getEtchquality(int type, int id) { return id ? getEtchXmlInfo(type, id).text("quality") : ""; }

std::string getEtchName(int rewardType, int id) {
    const CCXMLData level = id ? getEtchXmlInfo(rewardType, id) : CCXMLData();
    if (!level) return "";
    const bool fine = rewardType >= 53 || level.text("quality") == "2";
    static constexpr const char* plainKinds[] = {"etched.text6", "etched.text7", "etched.text8"};
    static constexpr const char* fineKinds[] = {"etched.text9", "etched.text10", "etched.text11"};
    const int kind = rewardType >= 53 ? rewardType - 53 : rewardType - 29;
    return level.text("level") + (kind >= 0 && kind < 3 ? getGameString((fine ? fineKinds : plainKinds)[kind]) : "");
}

}  // namespace CCDataTools
