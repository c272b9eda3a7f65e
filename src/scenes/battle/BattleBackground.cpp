#include "scenes/battle/BattleBackground.h"

#include "config/lookups/campaigns.h"
#include "config/lookups/worldMap.h"
#include "net/BattleRecords.h"

// The tables contain the path of a background, like "WarBg/zc004.png". Returns only its name, here "zc004".
static std::string nameIn(const std::string& path) { return path.size() > 6 ? path.substr(6, 5) : ""; }

static std::string nameBySource(const PersonalBattleData& battle) {
    if (battle.source == battle.InArea || battle.source == battle.InAreaToo)
        return nameIn(CCDataTools::getAreaBattleBack(battle.areaId));
    if (battle.source != battle.InCampaign) return "";
    if (battle.targetId) return nameIn(CCDataTools::getTroopBackImage(int(battle.targetId), battle.defender.name));
    return battle.type == battle.Usual ? "" : "zc021";
}

static std::string nameOf(const PersonalBattleData& battle) {
    switch (battle.type) {
        case PersonalBattleData::Usual:
        case 7:
        case 8: return nameBySource(battle);
        case PersonalBattleData::Area:
            return battle.areaId ? nameIn(CCDataTools::getAreaBattleBack(battle.areaId)) : "";
        case PersonalBattleData::Tower: {
            const std::string ofFloor = nameIn(CCDataTools::getTowerTroopInfo(int(battle.targetId)).text("battleBg"));
            return ofFloor.empty() ? "zc012" : ofFloor;
        }
        case PersonalBattleData::EliteCampaign:
            return battle.targetId == 1 ? "zc025" : battle.targetId == 2 ? "zc028" : "";
        // These types always have the same background. Nothing tells what they mean.
        case 4: return "zc020";
        case 9: return "zc025";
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
