/*
 * Builds the main city's map in the constructor, and then keeps it up to date from the server's
 * messages about the city and about upgrades. The tag of each building's menu item is its type,
 * and this number connects everything: it selects the entry in G::buildings, the dialog that a tap
 * opens, and the place where the effect of an upgrade plays. The walkers and the purses join
 * through two timers shortly after the map is built. The layer expects the overlay of buttons as a
 * sibling in the same scene, because an upgrade of the main building refreshes it.
 */
#include "scenes/CCGameMapBackLayer.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Sound.h"
#include "features/city/CCMainCtiyDialog.h"
#include "features/hunting/CCHuntingDialog.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/character.h"
#include "scenes/CCSeaCityScene.h"
#include "state/campaign.h"
#include "state/city.h"
#include "state/economy.h"
#include "state/Season.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CDialogButtonWidget.h"

namespace {
// The tag of the level label inside a building's item. It can't clash with a building of type 12,
// because the label is looked up among the item's children and the building among the menu's.
constexpr int LevelTag = 12;

// Sound effects need the full path. The music's name goes to MapLayer without it, because
// MapLayer::onEnter() puts the root path in front itself.
std::string sound(const char* name) { return G::game_resource_root_path + name; }
std::string levelUpSound() { return sound("Sound/10-Levelup1.mp3"); }
}  // namespace

CCGameMapBackLayer::CCGameMapBackLayer() : MapLayer("Sound/zhucheng.mp3") {
    // Must come first: the other steps attach their pictures to the map, the city picture and the
    // menus that it creates.
    buildMap();
    if (G::gameTime.season != Season::Winter) buildDecorations();
    buildBuildings();
    m_isReady = true;
    levelUpNotice();
    showPort();
    await({S_2_C_CITY_INFOS}, &CCGameMapBackLayer::showCity, EachTime);
    await({S_2_C_CITY_LVLUP}, &CCGameMapBackLayer::showLevelUp, EachTime);
    scheduleOnce(&CCGameMapBackLayer::npcListener, 0.1f);
    scheduleOnce(&CCGameMapBackLayer::walletListener, 0.1f);
    if (!G::isLoadWorkShop) Protocol::send(Protocol::Packet_C2S_WorkShopInfo{});
}

// The map opens at its top right corner, half way between the smallest and the largest scale.
void CCGameMapBackLayer::buildMap() {
    m_city = addSpriteFrame(m_map, CCDataTools::getMainCityBack().text("background"), {}, BottomLeft);
    m_buildingMenu = add(m_map, make<MyMenu>());
    m_walletMenu = add(m_map, make<MyMenuNotPass>());
    m_npcMenu = add(m_map, make<MyMenuNotPass>());

    const CCSize city = m_city->getContentSize();
    // unfold() must run before the move, because it sets the scale that moveCampagin() applies.
    unfold(city);
    // The offset is negative because the position is that of the map's lower left corner. Pushing
    // that corner to the left and down brings the upper right part onto the screen.
    moveMainCity(CCPoint{-city.width, -city.height} * m_map->maxScale());
}
void CCGameMapBackLayer::moveMainCity(CCPoint position) {
    debugLog("kib moveMainCity point x=%d, y=%d", int(position.x), int(position.y));
    moveCampagin(position);
}

void CCGameMapBackLayer::buildDecorations() {
    addMoving(m_city, {968, 815}, 70, "zc_flag_00", 2);
    addMoving(m_city, {1308, 658}, 70, "zc_flag_00", 2);
    if (G::gameTime.season != Season::Summer) addMoving(m_city, {650, 480}, 12, "zc_water_00", 2)->setScale(0.8f);
    addMoving(m_city, {800, 400}, 12, "zc_water_00", 2)->setScale(0.8f);
    addMoving(m_city, {1000, 500}, 12, "zc_water_00", 2)->setScale(0.8f);
    addMoving(m_city, {1065, 725}, 6, "zc_waterfall_01_00", 1);
    addMoving(m_city, {1200, 638}, 6, "zc_waterfall_02_00", 1);
}

void CCGameMapBackLayer::buildBuildings() {
    int z = 0;
    for (const CCXMLData& building : CCDataTools::getMainCityBack().children("Object")) {
        auto* item = make<CCMenuItemSprite>(makeSprite(building.text("icon")), makeSprite(building.text("iconOnclick")),
                                            Callback<CCObject*>(this, &CCGameMapBackLayer::menuBuildingCallback));
        item->setTag(building.number("ident"));
        // The table measures y from the top of a picture 1280 high, the map from the bottom. So a
        // y of 300 becomes 980. Later entries get a higher z and lie above earlier ones.
        add(m_buildingMenu, item, {float(building.decimal("x")), 1280 - float(building.decimal("y"))}, z++);
        auto* level = add(item, make<CCLabelBMFont>("", "fonts/Arial_Money.fnt"), middle(item));
        level->setTag(LevelTag);
        level->setScale(0.5f);
    }
    // The labels are still empty here. This call fills them, and hides the buildings that the
    // player doesn't have.
    showBuildings();
}
void CCGameMapBackLayer::showBuildings() {
    for (CCNode* item : m_buildingMenu->getChildren()) {
        const int type = item->getTag();
        // The tag comes from the table, so check it before it serves as an index. A type outside
        // the array counts as a building that the player doesn't have.
        const bool isKnown = type >= 0 && type < int(std::size(G::buildings));
        const auto building = isKnown ? G::buildings[type] : std::nullopt;
        item->setVisible(building.has_value());
        // The hunting ground and the port show no level, so their labels stay empty.
        if (building && type != Building::HuntingGround && type != Building::Port) showLevel(item, building->level);
    }
}
void CCGameMapBackLayer::showLevel(CCNode* item, int level) {
    static_cast<CCLabelBMFont*>(item->getChildByTag(LevelTag))->setString("Lv" + std::to_string(level));
}

void CCGameMapBackLayer::showPort() {
    // Runs again with every message about the city, until the player has the port. After that the
    // marker's pointer prevents a second marker and label.
    if (m_portMarker || !G::buildings[Building::Port]) return;
    m_portMarker = addMoving(m_map, {320, 410}, 12, "hgjt_", 0.7f);
    m_portMarker->setScale(1.5f);
    addSpriteFrame(m_map, "d680.png", {320, 460})->setScaleY(0.7f);
    addLabel(m_map, game_str("dialog.seacity.text1"), {320, 460}, Straw, AlignCentre, 20);
}

// Shows an arrow over the main building if its level is below `getCurMaxLvl()`, and the player hasn't locked it. The
// arrow stays until the map closes.
void CCGameMapBackLayer::levelUpNotice() {
    const bool isLocked = CCMainCtiyDialog::updateCityLock();
    if (m_levelUpArrow || isLocked || G::mainLevel() >= CCDataTools::getCurMaxLvl()) return;
    m_levelUpArrow = addSpriteFrame(m_map, "d1009.png", {1460, 1028});
    // One round takes a second: 40 points down, from 1028 to 988, and back up.
    m_levelUpArrow->runAction(
        Do::forever(Do::sequence({Do::moveTo(0.5f, {1460, 988}), Do::moveTo(0.5f, {1460, 1028})})));
}

void CCGameMapBackLayer::menuBuildingCallback(CCObject* building) {
    const int type = static_cast<CCNode*>(building)->getTag();
    if (type == Building::HuntingGround)
        addToScene(make<CCHuntingDialog>());
    else if (type == Building::Port)
        CCSeaCityScene::enter();
    else
        addToScene(make<CCMainCtiyDialog>(type));
}

void CCGameMapBackLayer::showCity() {
    showPort();
    showBuildings();
}
void CCGameMapBackLayer::showLevelUp() {
    Sound::playEffect(levelUpSound());
    // G::build_id holds the type of the upgraded building. If no item on this map has that tag,
    // the sound plays without the effect.
    const int type = G::build_id;
    if (const CCNode* item = m_buildingMenu->getChildByTag(type))
        CDialogButtonWidget::playAnimal(m_map, item->getPosition(), 11, "QT001_", 1, 10)->setScale(1.5f);
    showBuildings();  // one upgrade can raise several buildings
    // The level of the main building alone decides about the arrow, so the other types are done
    // here.
    if (type != Building::Main) return;
    // An upgrade of the main building can unlock buttons of the main menu.
    if (auto* overlay = dynamic_cast<CCGamePublicWidget*>(getParent()->getChildByTag(CCGamePublicWidget::Tag)))
        overlay->updateMenuBar1();
    levelUpNotice();
}

void CCGameMapBackLayer::onEnter() {
    MapLayer::onEnter();
    // showLevelUp() needs this sheet and the sound. They are loaded when the map enters and
    // released when it exits, so keep the two methods in step.
    SpriteFrameCache::shared().addSheet("Image/Anim/CityLvlup.plist");
    Sound::preloadEffect(levelUpSound());
}
void CCGameMapBackLayer::onExit() {
    CCLayer::onExit();
    SpriteFrameCache::shared().removeSheet("Image/Anim/CityLvlup.plist");
    Sound::unloadEffect(levelUpSound());
}
