// The maps of campaigns. Neither these nor other tables are loaded beforehand: whoever asks first has them read.
#pragma once
#include "config/CCXMLData.h"

struct GameCampaginMapInfo {
    CCXMLData map;

    std::string background() const { return map.text("background"); }
    // Opponents and portals, in the order of the map.
    std::vector<CCXMLData> objects() const { return map.children("Object"); }
    std::vector<CCXMLData> troops() const { return map.children("Troop"); }
    CCXMLData object(int id) const { return map.lastChild("Object", "ident", id); }
    CCXMLData troop(int id) const { return map.lastChild("Troop", "ident", id); }

    int getNpcCounts(bool all) const;
    // How many objects must be beaten for the map to count as passed.
    int getPassCounts() const;
};

class CCGameEntityManager {
public:
    // A line in the log and an empty map where there is no such campaign. Normal ones begin at 1, hard ones at 10001.
    static GameCampaginMapInfo getCampaignMap(int campaignId);
    static GameCampaginMapInfo getEliteMap(int layer);  // 1 to 6
};
