// The maps of campaigns.
#pragma once
#include "config/CCXMLData.h"

struct GameCampaginMapInfo {
    enum ObjectType { Portal = 0, Gate = 4 };  // all others are opponents

    CCXMLData map;

    std::string background() const { return map.text("background"); }
    // Opponents, gates and portals, in the order of the map.
    std::vector<CCXMLData> objects() const { return map.children("Object"); }
    std::vector<CCXMLData> troops() const { return map.children("Troop"); }
    CCXMLData object(int id) const { return map.lastChild("Object", "ident", id); }
    CCXMLData troop(int id) const { return map.lastChild("Troop", "ident", id); }

    int getNpcCounts(bool all) const;
    // Returns how many of the objects the player must beat to pass the map.
    int getPassCounts() const;
};

class CCGameEntityManager {
public:
    // Returns an empty map for an unknown id. The ids of hard campaigns begin at 10001.
    static GameCampaginMapInfo getCampaignMap(int campaignId);
    static GameCampaginMapInfo getEliteMap(int layer);  // `layer` is 1 to 6
};
