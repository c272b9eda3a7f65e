#include "scenes/battle/BattleBackground.h"

#include "config/lookups/campaigns.h"
#include "config/lookups/worldMap.h"
#include "net/BattleRecords.h"

// The tables contain the path of a background, like "WarBg/zc004.png". Returns only its name, here "zc004".
static std::string nameIn(const std::string& path) { return path.size() > 6 ? path.substr(6, 5) : ""; }

static std::string nameOfCampaign(const PersonalBattleData& battle) {
    if (battle.targetId) return nameIn(CCDataTools::getTroopBackImage(int(battle.targetId), battle.defender.name));
    return battle.type == 1 ? "" : "zc021";
}

static std::string nameOf(const PersonalBattleData& battle) {
    const std::string ofArea = nameIn(CCDataTools::getAreaBattleBack(battle.areaId));
    switch (battle.type) {
        case 1:
        case 7:
        case 8:
            return battle.source == 1 ? nameOfCampaign(battle) : battle.source == 2 || battle.source == 3 ? ofArea : "";
        case 2: return battle.areaId ? ofArea : "";
        case 3: {
            const std::string ofFloor = nameIn(CCDataTools::getTowerTroopInfo(int(battle.targetId)).text("battleBg"));
            return ofFloor.empty() ? "zc012" : ofFloor;
        }
        case 4: return "zc020";
        case 9: return "zc025";
        case 10: return battle.targetId == 1 ? "zc025" : battle.targetId == 2 ? "zc028" : "";
        case 12: return "zc026";
        case 14: return "zc031";
        case 16: return "zc010";
        default: return "";
    }
}

static std::string nameFor(const PersonalBattleData& battle) {
    const std::string name = nameOf(battle);
    return name.empty() ? "zc001" : name;
}

BattleBackground::BattleBackground(const PersonalBattleData& record, CCScene* scene, Callback<> ready)
    : MapPicture("Image/WarBg", nameFor(record), {800, 480}) {
    const std::string name = nameFor(record);
    const bool isDelivered = name == "zc001" || name == "zc007" || name == "zc008";
    prepare(isDelivered, scene, {}, [ready = std::move(ready)](bool) { ready(); });
}
