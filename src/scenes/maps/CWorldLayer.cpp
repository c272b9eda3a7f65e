/*
 * Makes a button for each entry of the world table, tagged with the entry's number, and reveals
 * those that the server reports. `build` creates them hidden; `loadInfo` then shows the cities in
 * `G::worldInfos` and centres the map on the player's home. A tap on a city opens a dialog. The
 * prison takes a longer way: `millprisonCallback` gets the pictures, `resWKGTCheck` asks for the
 * team's state, and `waitLoadTeamNumRes` chooses the scene to open.
 */
#include "scenes/maps/CWorldLayer.h"

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/worldMap.h"
#include "features/nation/CWorldInfoDialog.h"
#include "features/towers/CCKnightTowersFightScene.h"
#include "features/towers/CCMilleniumPrisonLayer.h"
#include "net/messages/character.h"
#include "scenes/MapPicture.h"
#include "state/campaign.h"
#include "state/nation_politics.h"
#include "state/towers_prison.h"
#include "state/world.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CCProgress.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;

static constexpr CCSize WorldSize{1920, 1280};
static constexpr int Prison = 34, CampaignBeforePrison = 19, EffectTag = 555;

CWorldLayer::CWorldLayer(CCScene* scene)
    : PlacesLayer("Sound/fuben.mp3",
                  make<MapPicture>("Image/worldPicture.plist", "Image/worldPicture2.plist",
                                   CCDataTools::getWorldBack().text("background"), WorldSize),
                  WorldSize, S_2_C_WORLD_AREA_OPENED) {
    m_map->reorderChild(m_markers, 1);
    m_picture->prepare(true, scene, {}, {this, &CWorldLayer::build});
}

// The argument is ignored: unlike the area map and the map of the fields, this one is built even
// if the pictures are missing.
void CWorldLayer::build(bool) {
    for (const CCXMLData& city : CCDataTools::getWorldItems()) {
        const int id = city.number("ident");
        const std::string icon = city.text("icon");
        // A city at (200, 300) in the config lands at (650, 630).
        const CCPoint at{float(city.decimal("x")) + 450, WorldSize.height - float(city.decimal("y")) - 350};
        // Both branches are converted to the same type, because a lambda and a bound method have
        // no common type for the conditional operator.
        const Callback<CCObject*> pressed = id == Prison
                                                ? Callback<CCObject*>([this](CCObject*) { millprisonCallback(); })
                                                : Callback<CCObject*>(this, &CWorldLayer::menuWorldItemCallback);
        CCMenuItemSprite* place = addPlace(icon + "_1.png", icon + "_2.png", at, id, pressed);
        const float half = middle(place).x;
        addLabel(place, city.text("name"), id == Prison ? CCPoint{half - 30, 15} : CCPoint{half - 9, 10}, White, 24);
        addFlag(place, "d384.png", {-50, 10}, {-52, 17}, {10, 11});
    }
    hidePlaces();
    open();
}
void CWorldLayer::loadInfo() {
    // Campaign 19 decides about the prison, whether or not the message names it.
    if (CCNode* prison = placeOf(Prison); prison && G::isPassInstance(CampaignBeforePrison)) prison->setVisible(true);
    // Each message adds the home marker again, so the old one has to go first.
    m_markers->removeAllChildren();
    for (const WorldData& city : G::worldInfos.areas)
        if (CCMenuItemSprite* place = placeOf(int(city.worldId))) showCity(place, city);
    if (const CCNode* home = placeOf(G::charInfo.worldId)) centreOn(home->getPosition());
    CCProgress::closeProgress();
}
void CWorldLayer::showCity(CCMenuItemSprite* place, const WorldData& city) {
    const int id = int(city.worldId);
    const std::string holder = city.holder.str();
    place->setVisible(true);
    // The effect is a child of the place, so clearing `m_markers` doesn't remove it.
    place->removeChildByTag(EffectTag);
    // Only a city that belongs to no country in the config can count as conquered. One with a
    // fixed country keeps its own icon and gets no flag, even if it has a holder.
    const bool isConquered = !holder.empty() && CCDataTools::getCountryId(id) == 0;
    // A holder without a country (0) leaves the city's usual icon in place.
    const std::string icon = isConquered && city.country ? CCDataTools::getCountryIcon(city.country)
                                                         : CCDataTools::getWorldItem(id).text("icon");
    setPictures(place, makeSprite(icon + "_1.png"), makeSprite(icon + "_2.png"));
    const bool hasFlag = isConquered && CCDataTools::hasYield(id);
    // The flag shows the first character of the holder's name.
    setFlag(place, hasFlag ? CCDataTools::substr(holder, 0, 1) : "", hasFlag);

    // The home marker takes precedence: the player's own city never gets the other effect, even if
    // it is marked.
    if (id == G::charInfo.worldId)
        addMoving(m_markers, place->getPosition() + CCPoint{-7, -5}, 8, "QT014_", 1);
    else if (city.isMarked && !CCDataTools::hasYield(id)) {
        CCSprite* effect = addMoving(place, middle(place) + CCPoint{-5, -5}, 13, "QT061_00", 1, -1);
        effect->setScale(1.2f);
        effect->setTag(EffectTag);
    }
}

void CWorldLayer::menuWorldItemCallback(CCObject* place) {
    // Stored before the dialog is made; here it is the city's number, not a position in a list.
    G::worldIndex = static_cast<CCNode*>(place)->getTag();
    addToScene(make<CWorldInfoDialog>());
}

void CWorldLayer::millprisonCallback() {
    CCResourceDownload::need(
        {"UI/a/a462.png", "UI/a/a464.png", "Image/knighttower194.plist", "UI/a/a158.png", "UI/a/a463.png"},
        {this, &CWorldLayer::resWKGTCheck});
}
void CWorldLayer::resWKGTCheck(bool hasPictures) {
    // Without the pictures the player gets a message and stays on the map.
    if (!hasPictures) return tell(game_str("download.texttext1"), OneLine, 100);
    request(Packet_C2S_KnightTowerTeamNum{uint32_t(CCMilleniumPrisonLayer::preBossIdent)},
            {S_2_C_KNIGHT_TOWER_TEAM_NUM}, &CWorldLayer::waitLoadTeamNumRes);
}
// If the player's team is already fighting in the prison, he returns to that fight.
void CWorldLayer::waitLoadTeamNumRes() {
    // The request sent the previous boss; the answer decides which one counts from now on.
    CCMilleniumPrisonLayer::preBossIdent = int(G::KnightTowerNumInfo.bossId);
    // Any value but 1 leads to the prison's own scene.
    if (G::KnightTowerNumInfo.isFighting != 1) {
        G::knightAttackInfo.bossDamage = -1;
        return CCDirector::shared().replaceScene(make<CCMilleniumPrisonScene>());
    }
    G::isFirstInConnectKnightTower = true;
    // The callback captures nothing, so it doesn't depend on this layer.
    request(Packet_C2S_KnightTowerTeamPlayerInfo{}, {S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, S_2_C_KNIGHT_TOWER_PLAYER_MOVE},
            Callback<>([] { CCDirector::shared().replaceScene(make<CCKnightTowersFightScene>()); }));
}
