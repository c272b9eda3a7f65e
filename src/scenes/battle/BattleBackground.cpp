#include "scenes/battle/BattleBackground.h"

#include "app/CCGameSysTools.h"
#include "app/GlobelValue.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/worldMap.h"
#include "net/BattleRecords.h"
#include "ui/Widgets.h"
#include "web/CCResourceDownload.h"
#include "web/GetFile.h"

// Tables name backgrounds with their folder: "WarBg/zc004.png".
static std::string nameIn(const std::string& path) { return path.size() > 6 ? path.substr(6, 5) : ""; }

static std::string nameOfCampaign(const PersonalBattleData& battle) {
    if (battle.targetId) return nameIn(CCDataTools::getTroopBackImage(int(battle.targetId), battle.defender.name));
    return battle.type == 1 ? "" : "zc021";
}

std::string BattleBackground::nameFor(const PersonalBattleData& battle) {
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

BattleBackground::BattleBackground(const PersonalBattleData& record, CCScene* scene, Callback<> ready)
    : m_name(nameFor(record).empty() ? "zc001" : nameFor(record)), m_ready(std::move(ready)) {
    if (m_name == "zc001" || m_name == "zc007" || m_name == "zc008") {  // delivered with the game
        checked(true, 0);
        return;
    }
    CCResourceDownload* download = CCResourceDownload::sharedResourceDownload(scene, true);
    for (const std::string& file : {sheet(false), GetFile::textureOf(sheet(false))})
        download->addCheckFile(file, false, "", false, false);
    download->beginCheck({this, &BattleBackground::checked}, "");
}
BattleBackground::~BattleBackground() {
    if (!m_shown.empty()) SpriteFrameCache::shared().removeSheet(m_shown);
}

std::string BattleBackground::sheet(bool isFull) const {
    return (isFull ? "Image/WarBg/" : "Image/WarBg2/") + m_name + ".plist";
}
bool BattleBackground::hasFull() const { return GetFile::checkPlistExist(sheet(true)); }

void BattleBackground::checked(bool isThere, int32_t) {
    if (isThere) show(hasFull());
    m_ready();
}

void BattleBackground::show(bool isFull) {
    removeAllChildren();
    if (!m_shown.empty()) SpriteFrameCache::shared().removeSheet(m_shown);
    m_shown = sheet(isFull);
    SpriteFrameCache::shared().addSheet(m_shown);
    CCSprite* picture = addSpriteFrame(this, m_name + ".png", {}, BottomLeft);
    const auto [width, height] = picture->getContentSize();
    if (width && height) picture->setScale(800 / width, 480 / height);
}

void BattleBackground::improve() {
    if (m_shown == sheet(true) || (!CCGameSysTools::isInWifiStaus() && !GlobelValue::isAllowedDownload)) return;
    GetFile::checkPlistExistAndDownLoad(sheet(true));
    schedule(&BattleBackground::downloadListener, 0.2f);
}
void BattleBackground::downloadListener(float) {
    if (!hasFull()) return;
    unschedule(&BattleBackground::downloadListener);
    show(true);
}
