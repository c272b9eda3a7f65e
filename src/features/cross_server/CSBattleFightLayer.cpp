// The part of CSBattleFightLayer that builds the map, and shows and moves the armies.
#include "features/cross_server/CSBattleFightLayer.h"

#include "app/CCGameSysTools.h"
#include "config/CCDataTools.h"
#include "engine/CCAction.h"
#include "features/cross_server/CCCSBattleHangUpListennerLayer.h"
#include "features/cross_server/CSBattleEnterScene.h"
#include "features/cross_server/CSBattleInfoAndMenuLayer.h"
#include "state/cross_server.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"
#include "ui/Numbers.h"
#include "ui/PromptReader.h"
#include "web/GetFile.h"

using namespace Protocol;
using namespace CSBattle;

namespace {
constexpr CCSize BattleMapSize{2000, 1200};
constexpr int FollowArmyAction = 20130523;

struct ArmyLook {
    const char *standing, *walking, *afloat, *goods;
};
const ArmyLook& lookOf(int country) {
    static constexpr ArmyLook looks[] = {{"GZ012_1_1.png", "GZ012_2_", "GZ024.png", "GZ023_"},
                                         {"GZ010_1_1.png", "GZ010_2_", "GZ026.png", "GZ021_"},
                                         {"GZ011_1_1.png", "GZ011_2_", "GZ025.png", "GZ022_"}};
    return looks[country == 2 || country == 3 ? country - 1 : 0];
}
CCSprite* makeLoop(const std::string& prefix, int frames, float seconds) {
    auto* sprite = make<CCSprite>();
    sprite->runAction(loopFrames(prefix, frames, seconds));
    return sprite;
}
std::array<std::string, 2> filesOfFullMap(const std::string& key) {
    return {"Image/CrossBattle/" + key + ".plist", "Image/CrossBattle/" + key + ".pvr.ccz"};
}
}  // namespace

CSBattleFightLayer::CSBattleFightLayer(int mapNo) : m_field(mapNo), m_reader(add(this, make<PromptReader>())) {
    const std::string background =
        CCDataTools::getXMLRootData(XML_NAME(int(XML_NAME::WarWorldMap) + mapNo)).text("background");
    m_backKey = background.substr(std::min<size_t>(6, background.size()), 4);
    // Hear these messages from the start. An unread one can hold back all later messages.
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE, {this, &CSBattleFightLayer::positionArrived});
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_MOVE_RESPONSE, nullptr);
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, {this, &CSBattleFightLayer::skillUsed});
    scheduleOnce(&CSBattleFightLayer::preloadRes);
}
void CSBattleFightLayer::onEnter() {
    CCLayer::onEnter();
    G::s_isInCSBattle = true;
}
void CSBattleFightLayer::onExit() {
    G::s_isInCSBattle = false;
    CCLayer::onExit();
}

void CSBattleFightLayer::preloadRes(float) {
    m_mapNode = add(this, CCLayerPanZoom::node());
    showBackground();
    if (!hasFullMap() && (CCGameSysTools::isInWifiStaus() || G::isAllowedDownload)) {
        for (const std::string& file : filesOfFullMap(m_backKey))
            if (!GetFile::FileExist(file)) GetFile::DownloadFile(file);
        schedule(&CSBattleFightLayer::downloadListener, 0.2f);
    }
    m_mapNode->cover(getContentSize(), BattleMapSize, std::max(G::scaleX, G::scaleY));
    m_mapNode->setPosition(middle(m_mapBg) * (-1.8f * m_mapNode->getScale()));
    m_mapMenu = add(m_mapNode, make<MyMenu>(), {}, 100);
    loadMapInfo();
    if (G::s_isFirstLoadTask) return scheduleOnce(&CSBattleFightLayer::sendFirstRankPackage, 0.1f);
    getInitArmyFormation();
}

bool CSBattleFightLayer::hasFullMap() const {
    return std::ranges::all_of(filesOfFullMap(m_backKey), [](const auto& file) { return GetFile::FileExist(file); });
}
// Until the full-size picture is there, shows a small one with the same frame name.
void CSBattleFightLayer::showBackground() {
    discard(m_mapBg);
    m_backSheet.emplace(hasFullMap() ? filesOfFullMap(m_backKey)[0] : "Image/CrossBattle/GZSmallBgPic.plist");
    m_mapBg = addSpriteFrame(m_mapNode, m_backKey + ".png", {}, BottomLeft, -1);
    if (const auto [width, height] = m_mapBg->getContentSize(); width > 0 && height > 0)
        m_mapBg->setScale(BattleMapSize.width / width, BattleMapSize.height / height);
}
void CSBattleFightLayer::downloadListener(float) {
    if (!hasFullMap()) return;
    unschedule(&CSBattleFightLayer::downloadListener);
    showBackground();
}

void CSBattleFightLayer::loadMapInfo() {
    static constexpr Frames homes[] = {
        {"GZST02.png", "GZST02_2.png"}, {"GZST01.png", "GZST01_2.png"}, {"GZST03.png", "GZST03_2.png"}};
    if (m_field.home)
        addTextBtn(add(m_mapNode, make<MyMenu>(), {}, 2),
                   {0, homes[m_field.mapNo - 1], "", Grid.positionOf(*m_field.home)});
    for (const Field::Gate& gate : m_field.gates) {
        if (!gate.pass) continue;
        addGateAnimation(*gate.pass, gate.toMapId);
        auto* button =
            make<CCMenuItemSprite>(makeSprite("UI/xx2.png"), makeSprite("UI/xx2.png"), [this] { menuGatesCallback(); });
        add(m_mapMenu, button, Grid.positionOf(*gate.pass), -1)->setEnabled(false);  // below all tiles
        m_passes.push_back({&gate, button, addArmy(*gate.pass, 5)});
    }
}
void CSBattleFightLayer::addGateAnimation(Tile pass, int toMapId) {
    add(m_mapNode, makeLoop("GZ015_", 10, 1), Grid.positionOf(pass) + CCPoint{0, 46}, 3);
    add(m_mapNode, make<CCLabel>(mapName(toMapId), 24), Grid.positionOf(pass), 4);
}

void CSBattleFightLayer::getInitArmyFormation() {
    for (CCMenuItem* button : Grid.addButtons(m_mapMenu, {this, &CSBattleFightLayer::menuItemCallback})) {
        const CCPoint at = button->getPosition();
        m_grounds.push_back({button, addSprite(m_mapNode, "UI/xx3.png", at, Middle, 200),
                             addSprite(m_mapNode, "UI/xx4.png", at, Middle, 200),
                             addArmy(Tile::ofTag(button->getTag()), 3)});
    }
    m_circle = add(m_mapNode, makeOwnCircle());
    m_self = {G::s_csUpdatePlayerResponse.toX, G::s_csUpdatePlayerResponse.toY};
    G::s_isChangeMap = G::s_isNeedChangeMap = false;
    showArmies();
    centreOnMap(m_mapNode, Grid.positionOf(m_self));
    m_infoLayer->updateBuffLevel();
    m_infoLayer->updateCountryCredit();
    m_infoLayer->updateSkillStatus();
    if (isTooWeak()) refuse("cs.battle.text53");
    listen();
    addChild(make<CCCSBattleHangUpListennerLayer>(this));
}

// Armies, and the marks on the map
auto CSBattleFightLayer::addArmy(Tile tile, int z) -> Army {
    CCSprite* sprite =
        addSpriteFrame(m_mapNode, lookOf(G::charInfo.country).standing, Grid.positionOf(tile), Middle, z);
    sprite->setVisible(false);
    return {sprite, addNumber(sprite, middle(sprite) - CCPoint{0, 41}, Middle, Yellow)};
}
void CSBattleFightLayer::showArmy(Army& army, int country, uint32_t count, bool isOnWater) {
    army.sprite->setVisible(count > 0);
    if (count == 0) return;
    if (std::exchange(army.count, count) != count) army.label->setString(to_str(count));
    const char* name = isOnWater ? lookOf(country).afloat : lookOf(country).standing;
    if (std::exchange(army.frame, name) == name) return;
    if (auto* frame = SpriteFrameCache::shared().find(name)) army.sprite->setDisplayFrame(frame);
}
void CSBattleFightLayer::showArmies() {
    for (Pass& pass : m_passes) {
        const Cell& cell = Field::cellOf(pass.gate->toMapId, pass.gate->to);
        showArmy(pass.beyond, cell.countryId, cell.armyCount, false);
    }
    for (int index = 0; index < Grid.size(); ++index) {
        const Tile tile = Grid.tileAt(index);
        const Cell& cell = m_field.cell(tile);
        Army& army = m_grounds[size_t(index)].army;
        // Show the player's army on its tile as soon as its walk ends, even if the server's cells don't contain it yet.
        if (tile != m_self || (m_walker && army.sprite->isVisible()))
            showArmy(army, cell.countryId, cell.armyCount, cell.armyCount && m_field.is(Field::Water, tile));
        else if (!m_walker)
            showArmy(army, G::charInfo.country,
                     cell.armyCount ? cell.armyCount : std::max(1u, G::s_csUpdatePlayerResponse.toSize),
                     m_field.is(Field::Water, tile));
    }
    showMarkers();
}

// Updates the marks and arrows on the map, and enables the tiles that the player may tap.
void CSBattleFightLayer::showMarkers() {
    const bool aims = isAiming();
    for (int index = 0; index < Grid.size(); ++index) {
        const Tile tile = Grid.tileAt(index);
        const Ground& ground = m_grounds[size_t(index)];
        const bool isMarked = aims && m_field.isMarked(m_armed, tile, m_self);
        ground.walkMark->setVisible(isMarked && m_armed == QuickWalk);
        ground.attackMark->setVisible(isMarked && m_armed != QuickWalk);
        const bool isNeighbour = tile != m_self && std::abs(tile.x - m_self.x) <= 1 && std::abs(tile.y - m_self.y) <= 1;
        ground.button->setEnabled(aims ? m_field.isTarget(m_armed, tile, m_self)
                                       : isNeighbour && (m_field.isAttack(tile) || m_field.isMovable(tile, m_self)));
    }
    for (const Pass& pass : m_passes) {
        const bool isOpen = pass.gate->tile == m_self && !aims;
        pass.button->setEnabled(isOpen);
        if (isOpen && Grid.has(*pass.gate->pass)) m_grounds[Grid.indexOf(*pass.gate->pass)].button->setEnabled(false);
    }
    m_circle->setPosition(Grid.positionOf(m_self));
    m_circle->setVisible(!m_walker && m_armed != QuickWalk);
    showArrows(!m_walker && !aims);
    showTaskGoods(!m_walker && !aims);
    if (m_armed != QuickWalk) return discard(m_quickWalk);
    if (!m_quickWalk) m_quickWalk = add(m_mapNode, makeLoop("GZTX_03_", 12, 2), {}, 201);
    m_quickWalk->setPosition(Grid.positionOf(m_self) + CCPoint{0, 20});
}
// Replaces an arrow only if its kind has changed. Otherwise its animation would restart.
void CSBattleFightLayer::showArrows(bool areShown) {
    for (int direction = 0; direction < Tile::Directions; ++direction) {
        Marker& marker = m_markers[direction];
        const Tile tile = m_self.neighbour(direction);
        const Arrow kind = m_field.isAttack(tile)            ? Arrow::Attack
                           : m_field.isMovable(tile, m_self) ? Arrow::Walk
                                                             : Arrow::Blocked;
        if (std::exchange(marker.kind, kind) != kind || !areShown) discard(marker.sprite);
        if (areShown && !marker.sprite)
            marker.sprite = add(m_mapNode, makeArrow(kind, direction), Grid.positionOf(tile), 104);
    }
}
void CSBattleFightLayer::showTaskGoods(bool areShown) {
    const int country = G::s_csCurInfoTaskAniCountryId;
    if (std::exchange(m_goodsShown, country) != country || !areShown) discard(m_goods);
    if (areShown && country && !m_goods)
        m_goods = add(m_mapNode, makeLoop(lookOf(country).goods, 12, 1), Grid.positionOf(m_self), 105);
}

// Moving, and carrying goods for a task

bool CSBattleFightLayer::refusesAsResting() const {
    if (moveCoolDownLeft() == 0) return false;
    toast(game_str("cs.battle.text19"), Yellow);
    return true;
}
void CSBattleFightLayer::menuItemCallback(Tile tile) {
    if (m_taps.noteSecondTap(tile.tag())) return;
    if (isAiming()) {
        m_taps.ignoreQuickTaps();  // otherwise the third one could move the army to the skill's target
        useSkill(m_armed, tile);
        return arm(NoSkill);
    }
    if (refusesAsResting()) return;
    if (m_field.isEnemyCamp(tile) && isTooWeak()) return refuse("cs.battle.text53");
    moveTo(m_field.mapNo, tile);
}
void CSBattleFightLayer::menuGatesCallback() {
    if (isAiming() || refusesAsResting()) return;
    if (const Field::Gate* gate = m_field.gateOn(m_self)) moveTo(gate->toMapId, gate->to);
}
void CSBattleFightLayer::moveTo(int mapNo, Tile tile) {
    send(Packet_C2S_CrossServerBattleMove{uint8_t(m_field.mapNo), uint8_t(m_self.x), uint8_t(m_self.y), uint8_t(mapNo),
                                          uint8_t(tile.x), uint8_t(tile.y)});
}

void CSBattleFightLayer::positionArrived() {
    const auto& position = G::s_csUpdatePlayerResponse;
    if (G::s_isLeave) return;
    if (position.toMapId != m_field.mapNo) {
        // Leave all further messages to the next map.
        m_reader->stop();
        unscheduleAll();
        stopWaiting();
        return CSBattleEnterScene::changeMap(position.toMapId);
    }
    const Tile to{position.toX, position.toY}, from{position.fromX, position.fromY};
    if (!isTileGridReady() || to == m_self) return;
    const Tile shown = std::exchange(m_self, to);
    selfRunAnimation(position.fromMapId == position.toMapId && Grid.has(from) ? from : shown);
}
void CSBattleFightLayer::selfRunAnimation(Tile from) {
    const ArmyLook& look = lookOf(G::charInfo.country);
    const bool isAfloat = m_field.is(Field::Water, from);
    m_grounds[Grid.indexOf(from)].army.sprite->setVisible(false);
    discard(m_walker);
    m_walker = add(m_mapNode, isAfloat ? makeSprite(look.afloat) : make<CCSprite>(), Grid.positionOf(from), 10);
    CCAction* walk = Do::moveTo(0.5f, Grid.positionOf(m_self));
    if (!isAfloat)
        walk =
            Do::together({walk, Do::repeat(Do::animate(CDialogButtonWidget::createAnimal(4, look.walking), 0.17f), 3)});
    m_walker->runAction(Do::sequence({walk, Do::call(this, &CSBattleFightLayer::selfMoveEnd)}));
    m_mapNode->stopActionByTag(FollowArmyAction);
    m_mapNode->runAction(followOnMap(m_mapNode, m_grounds[Grid.indexOf(m_self)].army.sprite))->setTag(FollowArmyAction);
    showMarkers();
}
void CSBattleFightLayer::selfMoveEnd() {
    m_mapNode->stopActionByTag(FollowArmyAction);
    discard(m_walker);
    showArmies();
}

// Updates the goods that the player carries for a task. He can only pick them up and deliver them on the countries'
// home maps.
void CSBattleFightLayer::followInfoTask() {
    int32_t& carried = G::s_csCurInfoTaskAniCountryId;
    if (m_field.mapNo <= 3) {
        // Map 2 has the goods of country 3, and map 3 those of country 2.
        static constexpr int goodsOfMap[] = {1, 3, 2};
        if (!carried && !G::s_isInfoTaskComplete && m_field.is(Field::Observe, m_self) && !m_field.isOwn())
            carried = goodsOfMap[m_field.mapNo - 1];
        if (carried && m_field.isOwnCamp(m_self)) carried = 0, G::s_isInfoTaskComplete = true;
    }
    if (carried != m_goodsShown) showMarkers();
}
