/*
 * Keeps a fixed set of city buttons on the map and redraws them for each page of cities. `build`
 * makes the buttons, tagged with their slots, and hides them. `loadInfo` hides them again, and
 * then `showCity` reveals those whose slots occur in `G::areaPartInfo`. As a button serves another
 * city after a page turn, everything drawn on it must be replaced or removed. A tap goes the other
 * way, from the slot to the city's index in the list.
 */
#include "scenes/maps/CAreaLayer.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/worldMap.h"
#include "features/area/CAreaDialog.h"
#include "net/messages/character.h"
#include "scenes/MapPicture.h"
#include "state/area.h"
#include "state/isPlayer.h"
#include "ui/CCLayerPanZoom.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static constexpr CCSize AreaSize{1000, 600};
// The tags mark children of a city button, so that later updates can find them again.
static constexpr int Places = 16, ProtectionTag = 100, AreaEffectTag = 2048;

// There are five pictures for all areas. The game always uses the one of the area where the player lives.
static int pictureOfWorld() { return CCDataTools::getWorldItem(G::charInfo.worldId).number("areaMapId"); }
static MapPicture* makePicture(int number) {
    const std::string name = number < 1 || number > 5 ? "" : "areaPicture" + std::to_string(number);
    return make<MapPicture>("Image/AreaMap/" + name + ".plist", "Image/AreaMap2/" + name + ".plist",
                            CCDataTools::getAreaBack(number).text("background"), AreaSize);
}

// The number is looked up once and passed on, since the base class needs its picture and `m_area`
// keeps it.
CAreaLayer::CAreaLayer(CCScene* scene) : CAreaLayer(scene, pictureOfWorld()) {}
CAreaLayer::CAreaLayer(CCScene* scene, int picture)
    : PlacesLayer("Sound/fuben.mp3", makePicture(picture), AreaSize, S_2_C_AREA_PARTINFO), m_area(picture) {
    m_picture->prepare(picture == 1, scene,
                       {"Image/Anim/QT090.plist", "Image/Anim/QT081.plist", "Image/Anim/QT085.plist"},
                       {this, &CAreaLayer::build});
}

void CAreaLayer::build(bool hasPictures) {
    if (!hasPictures) return;
    int slot = 0;
    for (const CCXMLData& node : CCDataTools::getAreaItems(m_area)) {
        // Slots run from 0 to 15; further entries of the config get no button.
        if (slot == Places) break;
        // The config counts y from the top, the map from the bottom: 150 becomes 450.
        const CCPoint at{float(node.decimal("x")), AreaSize.height - float(node.decimal("y"))};
        // This picture is only a placeholder. `showLook` replaces it when a city appears in the
        // slot.
        CCMenuItemSprite* place =
            addPlace("qycc_0_1_1.png", "qycc_0_1_1.png", at, slot++, {this, &CAreaLayer::menuAreaItemCallback});
        addName(place, {0, -40}, {10, 50}, White, 15);
        addFlag(place, "d384.png", {-30, 10}, {-32, 17}, {1, 3});
        CCSprite* protection = addSpriteFrame(place, "d392.png", middle(place) + CCPoint{-40, -20}, Middle, 5);
        protection->setTag(ProtectionTag);
        protection->setScale(1.4f);
    }
    hidePlaces();
    open(1.2f);
    // The offset is multiplied by the map's scale, so it is worked out after `open`.
    m_map->setPosition(0, -0.8f * m_picture->naturalSize().height * m_map->getScale());
}

void CAreaLayer::loadInfo() {
    // This comes before the check, so a message for another page leaves the map empty, and slots
    // without a city stay hidden.
    hidePlaces();
    // Only show the page that the player has chosen. A late message may contain another one.
    if (G::areaPartInfo.worldId != G::currWorldId || int(G::areaPartInfo.page) != G::areaPage) return;
    for (const AreaInfo_S2C& city : G::areaPartInfo.cities)
        if (CCMenuItemSprite* place = placeOf(city.slot)) showCity(place, city);
}
void CAreaLayer::showCity(CCMenuItemSprite* place, const AreaInfo_S2C& city) {
    place->setVisible(true);
    showLook(place, city);
    setName(place, city.owner.str() + " Lv" + std::to_string(city.level),
            CCDataTools::getColorCCC3(CCDataTools::getAttackCount(int(city.attacks)).text("color"), White));
    setFlag(place, city.flag.str(), true);
    place->getChildByTag(ProtectionTag)->setVisible(city.protection.left() > 0);

    // The rest is only for the player's own city.
    if (!isPlayer(city.owner)) return;
    addMoving(m_markers, place->getPosition() + CCPoint{0, 50}, 8, "QT013_", 1);
    // The exchange clears the flag, so the map jumps to the city once and later messages leave it
    // where the player has moved it.
    if (std::exchange(m_isFocusPending, false)) centreOn(place->getPosition(), 1);
}

// Shows the shape that the owner has chosen for his city, or else the picture for the city's country and grade.
void CAreaLayer::showLook(CCMenuItemSprite* place, const AreaInfo_S2C& city) {
    // Removed before either branch, or the effect of the previous city would stay on a button that
    // now shows a plain one.
    place->removeChildByTag(AreaEffectTag);
    const auto shapes = CCDataTools::getCityShapes();
    const auto isShape = [&](const CCXMLData& shape) { return shape.number("ident") == int(city.appearance); };
    const auto shape = std::ranges::find_if(shapes, isShape);
    if (int(city.appearance) <= 0 || shape == shapes.end()) {
        // A grade outside 1 to 5 counts as 1: country 2 with grade 7 gives "qycc_2_1_1.png" and
        // "qycc_2_1_2.png".
        const int grade = city.grade < 1 || city.grade > 5 ? 1 : city.grade;
        const std::string look = "qycc_" + std::to_string(city.country) + "_" + std::to_string(grade);
        return setPictures(place, makeSprite(look + "_1.png"), makeSprite(look + "_2.png"));
    }
    const std::string picture = "Image/AreaMap2/" + shape->text("file"), effect = shape->text("effer");
    setPictures(place, CCReourceManager::spriteWithFile(picture + "_1.png"),
                CCReourceManager::spriteWithFile(picture + "_2.png"));
    const CCPoint at{75, city.appearance == 5 ? 48.f : 85.f};
    // An effect text of one or two characters means no animation, just like an empty one.
    if (effect.size() > 2)
        addAnimation(place, "Image/Anim/" + effect + ".plist", effect + "_00", 15, at, AreaEffectTag, true,
                     AreaEffectTag);
}

void CAreaLayer::menuAreaItemCallback(CCObject* place) {
    const auto slot = uint8_t(static_cast<CCNode*>(place)->getTag());
    const auto& cities = G::areaPartInfo.cities;
    const auto city = std::ranges::find(cities, slot, &AreaInfo_S2C::slot);
    // The list may have changed since the button was drawn, so the slot may have no city now.
    if (city == cities.end()) return;
    // The index counts cities in the list, not slots: with cities in slots 3, 7 and 9, a tap on
    // slot 7 stores 1.
    G::areaIndex = int32_t(city - cities.begin());
    addToScene(make<CAreaDialog>())->setTag(CAreaDialog::Tag);
}
