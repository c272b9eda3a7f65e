#include "config/CCGameEntityManager.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "engine/Log.h"

int GameCampaginMapInfo::getNpcCounts(bool all) const {
    const auto every = objects();
    return int(
        std::ranges::count_if(every, [all](const CCXMLData& one) { return all || one.number("type") != Portal; }));
}

int GameCampaginMapInfo::getPassCounts() const {
    int count = 0, premise = 0;
    for (const CCXMLData& object : objects()) {
        const int type = object.number("type");
        if (type == Gate) premise = object.number("premiseObjectId");
        if (type != Portal && type != Gate) ++count;
    }
    // `count` is now the number of opponents. Subtract the opponents and portals with the same `premiseObjectId` as the
    // last gate, or with 0 if there is no gate. Portals reduce `count`, too, although it doesn't include them.
    for (const CCXMLData& object : objects())
        if (object.number("type") != Gate && object.number("premiseObjectId") == premise) --count;
    return count;
}

GameCampaginMapInfo CCGameEntityManager::getCampaignMap(int campaignId) {
    const XML_NAME table = campaignMap(campaignId);
    if (table == XML_NAME::End)
        logLine("can not find the %scampaign config : %d", campaignId > 10000 ? "hard " : "", campaignId);
    return {CCDataTools::getXMLRootData(table)};
}
GameCampaginMapInfo CCGameEntityManager::getEliteMap(int layer) {
    const bool isKnown = layer >= 1 && layer <= 6;
    if (!isKnown) logLine("can not find the elite config : %d", layer);
    return {CCDataTools::getXMLRootData(isKnown ? XML_NAME(int(XML_NAME::Elite1) + layer - 1) : XML_NAME::End)};
}
