// The part of CityBattleFightLayer that builds the map, and shows the fog and the arrows on it.
#include "features/city_battle/CityBattleFightLayer.h"

#include <algorithm>

#include "config/lookups/battleMaps.h"
#include "engine/CCAction.h"
#include "engine/Files.h"
#include "features/city_battle/CCCityBattleHangUpListennerLayer.h"
#include "state/city_battle.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/Numbers.h"
#include "ui/PromptReader.h"
#include "web/CCReourceManager.h"

using CityBattle::Grid;

// The order of the calls matters. `m_isFirstSide` must be known before any `isOwnSide` check;
// without an own player it stays true, so a spectator sees the battle as the first side does.
// `addGrounds` creates the fog that `changeSight` switches, and figures, gates and camps each add
// their sight. Only then can `showWhatIsSeen` decide what is visible, and `addMyPosDirect` needs
// that result because `robberOn` reads the visibility of the sprites.
CityBattleFightLayer::CityBattleFightLayer() : m_grounds(Grid.size()) {
    for (const std::string& sheet : Files::expanded(Sheets)) m_sheets.emplace_back(sheet);
    if (const auto* own = CityBattle::own()) m_isFirstSide = own->side == 1;
    setAnchorPoint(BottomLeft);
    addMap();
    addGrounds();
    addRobbers();
    addFigures();
    addGates();
    addCamps();
    showWhatIsSeen();
    addMyPosDirect();
    showOwnFigure();

    // Ignore fights and attacks on gates that were reported earlier. Otherwise their toasts could appear now.
    for (uint32_t id : {S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED})
        G::s2c_msg[id] = false;
    auto* reader = add(this, make<PromptReader>());
    reader->hear(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, {this, &CityBattleFightLayer::playerMoveListener});
    reader->hear(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, {this, &CityBattleFightLayer::myBattleListener});
    reader->hear(S_2_C_CITY_DEFENSE_BATTLE_ROBBER_STATUS, {this, &CityBattleFightLayer::robberStatusListener});
    reader->hear(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, {this, &CityBattleFightLayer::gameGateListener});
    reader->hear(S_2_C_CITY_DEFENSE_BATTLE_CAMP_UPDATED, {this, &CityBattleFightLayer::showCamps});
    await({S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED}, &CityBattleFightLayer::playerShapeChangeListener, EachTime);
    for (uint32_t id : {S_2_C_CITY_DEFENSE_BATTLE_FIELD, S_2_C_CITY_DEFENSE_BATTLE_FORMATION})
        await({id}, &CityBattleFightLayer::toldAnew, EachTime);
    await({S_2_C_CITY_DEFENSE_BATTLE_FINAL_RESULT}, &CityBattleFightLayer::battleEnded, Quietly);
    addChild(make<CCCityBattleHangUpListennerLayer>(this));
}

// While `s_cityBattleIsIn` is set, the map shows moves one by one: the next message about a move waits until the map
// has shown the previous move, and all later messages wait behind it. The same applies to fights and some other events.
// `onExit` clears the flag. Otherwise the messages could wait as long as a replay covers the map.
void CityBattleFightLayer::onEnter() {
    CCLayer::onEnter();
    G::s_cityBattleIsIn = true;
}
void CityBattleFightLayer::onExit() {
    G::s_cityBattleIsIn = false;
    CCLayer::onExit();
}

// The picture is drawn at double size. `setScale` doesn't change the content size of a sprite, so
// `cover` gets that size times 2.
void CityBattleFightLayer::addMap() {
    m_panZoom = add(this, CCLayerPanZoom::node());
    CCSprite* picture = addSprite(m_panZoom, "UI/f/CCZDZ_2.jpg", {}, BottomLeft);
    picture->setScale(2);
    const CCSize window = getContentSize();
    // The width of the window sets a least value, which `G::scaleX` or `G::scaleY` can raise. For
    // example, a window 1200 wide gives 0.8, but with a `scaleY` of 0.9 the result is 0.9.
    const float most = std::max({window.width < 1000 ? 0.6f : window.width < 1500 ? 0.8f : 1.f, G::scaleX, G::scaleY});
    m_panZoom->cover(window, picture->getContentSize() * 2, most);
}

void CityBattleFightLayer::addGrounds() {
    const auto buttons =
        Grid.addButtons(add(m_panZoom, make<MyMenu>(), {}, 12), {this, &CityBattleFightLayer::testClick});
    // The fog around the grid never disappears.
    for (int x = -1; x <= Grid.columns; ++x)
        for (int y = -1; y <= Grid.rows; ++y) {
            // The loops run one tile past the grid on each side. Only fog on real tiles is stored
            // in `m_grounds`, so `changeSight` can't reach the outer ring.
            CCSprite* fog = addSprite(m_panZoom, "UI/xx1.png", Grid.positionOf({x, y}), Middle, 50);
            if (Grid.has({x, y})) ground({x, y}) = {buttons[Grid.indexOf({x, y})], fog};
        }
    // The flags must be set after the loop, because the loop replaces each `Ground` as a whole and
    // would reset them.
    for (Tile tile : Grid.tilesOf(CCDataTools::getCityMoveAbleTile())) ground(tile).isMovable = true;
    for (Tile tile : Grid.tilesOf(CCDataTools::getCityWaterTile())) ground(tile).isWater = true;
}

void CityBattleFightLayer::addRobbers() {
    for (const CCXMLData& robber : CCDataTools::getCityBattleRobbers()) {
        const std::string key = robber.text("TextValue"), look = robber.text("iconClass");
        const Tile tile = Tile::ofKey(key);
        // An empty `look` must be skipped here, since `back()` on an empty string is undefined.
        if (!Grid.has(tile) || look.empty()) continue;
        // Only the last character of `iconClass` counts: a text that ends in 3 gives
        // `ZD06_3_01.png`.
        const std::string picture = "Image/CityBattle/ZD06_" + to_str(std::atoi(&look.back())) + "_01.png";
        m_robbers.push_back(
            {robber.number("ident"), tile, key, addSprite(m_panZoom, picture, Grid.positionOf(tile), Middle, 10)});
    }
}

void CityBattleFightLayer::addFigures() {
    const auto& players = G::s_cityBattleFormation.players;
    const Protocol::Player* own = CityBattle::own();
    // `m_self` points into this vector. The reserved space keeps it from moving while figures are
    // added, and nothing may be added or removed later, or the pointer would dangle.
    m_figures.reserve(players.size());
    for (const Protocol::Player& player : players) {
        // A position past the last column or row is moved to the edge, because `dress` and
        // `showWhatIsSeen` look up the ground of every figure.
        const Tile tile{std::min<int>(player.x, Grid.columns - 1), std::min<int>(player.y, Grid.rows - 1)};
        const int side = player.side == 1 ? 1 : 2;
        auto* node = add(m_panZoom, make<CCSprite>(), Grid.positionOf(tile), 11);
        // The own figure gets an empty node with the picture as its child, so the circle can lie
        // beneath the picture and move along with it. For all others, node and picture are one
        // sprite. The facing starts as the number of the side.
        Figure& figure = m_figures.emplace_back(
            Figure{node, &player == own ? make<CCSprite>() : node, tile, side, player.soldierLevel, side});
        // This must come before the size of the picture is read below: a new sprite has no size
        // until it gets a frame.
        dress(figure, false);
        if (isOwnSide(side)) changeSight(tile, 1);
        if (&player != own) continue;
        m_self = &figure;
        node->setContentSize(figure.picture->getContentSize());
        add(node, figure.picture, middle(node), 1);
        add(node, makeOwnCircle(), middle(node) - CCPoint{0, 15});
    }
}

void CityBattleFightLayer::addGates() {
    auto* menu = add(m_panZoom, make<MyMenu>(), {}, 9);
    for (const CCXMLData& entry : CCDataTools::getCityBattleGates()) {
        const Tile tile = Tile::ofKey(entry.text("TextValue"));
        if (!Grid.has(tile)) continue;
        // The name is cut from a fixed place in the path: nine characters from index 22. A shorter
        // path gives an empty name, and the gate gets an empty sprite with only its number on it.
        const std::string icon = entry.text("icon"), name = icon.size() > 22 ? icon.substr(22, 9) : "";
        // Called twice because the normal and the selected image of a menu item must be separate
        // nodes; a node can have only one parent.
        const auto picture = [&] {
            return name.empty() ? make<CCSprite>()
                                : CCReourceManager::spriteWithFile("Image/CityBattle/" + name + ".png");
        };
        auto* item =
            add(menu, make<CCMenuItemSprite>(picture(), picture(), nullptr), Grid.positionOf(tile) + CCPoint{16, 14});
        // These sizes must be set before the number is added, because `middle(item)` is worked out
        // from them.
        if (name == "CCZDZ_2_1") item->setContentSize({162, 166});
        if (name == "CCZDZ_2_2") item->setContentSize({196, 123});
        // Each gate starts as standing, even if its health is already 0. `showGates` then takes it
        // down and removes the sight that was added for it here, so the counts stay balanced.
        const Gate& gate = m_gates.emplace_back(Gate{entry.number("id"), tile, isOwnSide(entry.number("type")), true,
                                                     item, addNumber(item, middle(item), Middle, Straw)});
        gate.health->setScale(1.5f);
        if (gate.isOwn) changeSight(tile, 1);
    }
    showGates();
}
// Can be called any number of times. `std::exchange` lets a gate fall only once, so its sight is
// taken back only once. A fallen gate stays down, whatever health is reported later; only its
// number changes. Callers must run `showWhatIsSeen` afterwards, since the loss of a gate can hide
// figures and robbers.
void CityBattleFightLayer::showGates() {
    for (Gate& gate : m_gates) {
        const int health = CityBattle::gateHealth(gate.id);
        gate.health->setString(outOf(health, 500));
        if (health > 0 || !std::exchange(gate.stands, false)) continue;
        gate.item->setVisible(false);
        if (gate.isOwn) changeSight(gate.tile, -1);
    }
}

// Each home tile of the player's side sees two rings, an area of 5 by 5 tiles. This sight is never
// taken back, so the surroundings of the own camp stay clear for the whole battle.
void CityBattleFightLayer::addCamps() {
    for (Tile tile : Grid.tilesOf(CCDataTools::getCityBattleHomes(m_isFirstSide))) changeSight(tile, 1, 2);
    for (Tile tile : Grid.tilesOf(CCDataTools::getCityBattleHomes(!m_isFirstSide))) ground(tile).isEnemyCamp = true;
    m_campLabels[0] = addNumber(m_panZoom, {590, 400});
    m_campLabels[1] = addNumber(m_panZoom, {2608, 1634});
    for (CCNode* label : m_campLabels) label->setScale(1.5f);
    showCamps();
}
// Index 0 is the camp of the first side, whichever side the player is on.
void CityBattleFightLayer::showCamps() {
    for (size_t side : {0, 1})
        m_campLabels[side]->setString(outOf(int32_t(G::s_cityBattleField.campHealth[side]), 1500));
}

void CityBattleFightLayer::showOwnFigure() {
    if (m_self) centreOnMap(m_panZoom, m_self->node->getPosition());
}

// Counts the viewers of each tile instead of storing a yes or no. If two own figures see a tile
// and one leaves, the count goes from 2 to 1 and the fog stays away; it returns at 0. So each call
// with 1 needs a matching call with -1 for the same centre and rings. Only the fog changes here;
// figures and robbers follow in `showWhatIsSeen`.
void CityBattleFightLayer::changeSight(Tile centre, int by, int rings) {
    for (int x = centre.x - rings; x <= centre.x + rings; ++x)
        for (int y = centre.y - rings; y <= centre.y + rings; ++y)
            if (Grid.has({x, y})) ground({x, y}).fog->setVisible((ground({x, y}).sight += by) <= 0);
}
// Figures of the player's side always pass this test, because each one adds sight to its own tile.
void CityBattleFightLayer::showWhatIsSeen() {
    for (const Robber& robber : m_robbers)
        robber.sprite->setVisible(ground(robber.tile).sight > 0 && G::s_cityBattleIsRobberAlive[robber.key]);
    for (const Figure& figure : m_figures) figure.node->setVisible(ground(figure.tile).sight > 0);
}

auto CityBattleFightLayer::enemyGateOn(Tile tile) const -> const Gate* {
    const auto gate = std::ranges::find(m_gates, tile, &Gate::tile);
    return gate != m_gates.end() && gate->stands && !gate->isOwn ? &*gate : nullptr;
}
// A robber counts only while his sprite is visible, which means alive and in sight. The answer is
// therefore as fresh as the last call of `showWhatIsSeen`.
auto CityBattleFightLayer::robberOn(Tile tile) const -> const Robber* {
    const auto robber = std::ranges::find(m_robbers, tile, &Robber::tile);
    return robber != m_robbers.end() && robber->sprite->isVisible() ? &*robber : nullptr;
}
// The first match wins, so a standing enemy gate hides whatever else is on its tile. Own gates and
// fallen gates don't count and can be walked through. The grid check must come first, because
// `ground` has no entry for tiles outside.
auto CityBattleFightLayer::stepOn(Tile tile) -> Step {
    if (!Grid.has(tile) || !ground(tile).isMovable) return Step::None;
    if (enemyGateOn(tile)) return Step::OnGate;
    if (ground(tile).isEnemyCamp) return Step::OnCamp;
    if (std::ranges::any_of(m_figures, [&](const Figure& one) { return one.tile == tile && !isOwnSide(one.side); }))
        return Step::OnEnemy;
    return robberOn(tile) ? Step::OnRobber : Step::Walk;
}

// Shows the arrows around the player's figure.
void CityBattleFightLayer::addMyPosDirect() {
    if (!m_self) return;
    for (int direction = 0; direction < Tile::Directions; ++direction) {
        Marker& marker = m_markers[direction];
        const Tile tile = m_self->tile.neighbour(direction);
        const Step step = stepOn(tile);
        // An arrow that still fits is kept, so the listeners can call this after every change
        // without rebuilding all arrows.
        if (marker.arrow && marker.tile == tile && marker.step == step) continue;
        discard(marker.arrow);
        marker = {tile, step,
                  makeArrow(step == Step::None   ? Arrow::Blocked
                            : step == Step::Walk ? Arrow::Walk
                                                 : Arrow::Attack,
                            direction)};
        // On the grid, the arrow belongs to the button of its tile. Outside there is no button, so
        // the arrow goes directly on the map.
        if (Grid.has(tile))
            add(ground(tile).button, marker.arrow, middle(ground(tile).button));
        else
            add(m_panZoom, marker.arrow, Grid.positionOf(tile), 1);
    }
}
// Resetting the markers also disables moves: `testClick` finds no step for any tile until
// `addMyPosDirect` fills them again.
void CityBattleFightLayer::removeMyPosDirect() {
    for (Marker& marker : m_markers) {
        discard(marker.arrow);
        marker = {};
    }
}
