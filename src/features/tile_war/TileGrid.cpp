/*
 * Places the diamond tiles on the map, converts their keys, and makes the buttons, arrows and
 * camera moves that go with them. `positionOf` is the one place where tile coordinates become map
 * coordinates, and `addButtons` relies on it.
 */
#include "features/tile_war/TileGrid.h"

#include <algorithm>
#include <cstdlib>

#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "ui/FrameAnimation.h"

// The order of the steps fixes the meaning of a direction. Direction 0 is {1, -1}, which
// `positionOf` turns into a move of 0 across and 92 up. `direction` must be from 0 to 7.
Tile Tile::neighbour(int direction) const {
    static constexpr Tile steps[Directions] = {{1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}};
    return {x + steps[direction].x, y + steps[direction].y};
}
Tile Tile::ofKey(const std::string& key) {
    // `atoi` stops at the comma, so "3,7" gives 3 and then 7. A text without a comma gets y = 0.
    const size_t comma = key.find(',');
    return {std::atoi(key.c_str()), comma == key.npos ? 0 : std::atoi(key.c_str() + comma + 1)};
}

CCPoint TileGrid::positionOf(Tile tile) const {
    // With the origin {16, 699}, tile 3,7 lies at 16 + 76 * 10 = 776 and 699 - 46 * 4 = 515.
    return origin + CCPoint{76.f * float(tile.x + tile.y), 46.f * float(tile.x - tile.y)};
}
std::vector<Tile> TileGrid::tilesOf(const std::vector<std::string>& keys) const {
    std::vector<Tile> tiles;
    for (const std::string& key : keys)
        if (const Tile tile = Tile::ofKey(key); has(tile)) tiles.push_back(tile);
    return tiles;
}
std::vector<CCMenuItem*> TileGrid::addButtons(CCMenu* menu, const Callback<Tile>& tapped) const {
    std::vector<CCMenuItem*> buttons;
    for (int index = 0; index < size(); ++index) {
        const Tile tile = tileAt(index);
        auto* button = make<CCMenuItemSprite>(makeSprite("UI/xx2.png"), makeSprite("UI/xx2.png"),
                                              [tapped, tile] { tapped(tile); });
        button->setTag(tile.tag());
        buttons.push_back(add(menu, button, positionOf(tile), tile.x));
    }
    return buttons;
}

CCAction* getDirectionAction(const std::string& name, int frameCount) {
    return loopFrames(name + "_", frameCount, 0.08f * float(frameCount));
}
CCSprite* makeArrow(Arrow arrow, int direction) {
    auto* sprite = make<CCSprite>();
    // Directions 0 to 7 use the sheets GZ001 to GZ008. The attack picture is the same for each
    // direction.
    sprite->runAction(getDirectionAction(arrow == Arrow::Attack ? "citybattle_zd" : "GZ00" + to_str(direction + 1), 8));
    if (arrow == Arrow::Blocked) sprite->setOpacity(100);
    return sprite;
}
CCSprite* makeOwnCircle() {
    auto* sprite = make<CCSprite>();
    sprite->runAction(loopFrames("GZ009_", 15, 1));
    return sprite;
}
CCAction* followOnMap(const CCNode* map, CCNode* node) {
    return Do::follow(node, {CCPointZero, map->getContentSize() * map->getScale()});
}
void centreOnMap(CCNode* map, CCPoint place) {
    const CCSize window = CCDirector::shared().getWinSize(), size = map->getContentSize() * map->getScale();
    const CCPoint shift = CCPoint{window.width / 2, window.height / 2} - place * map->getScale();
    // Keeps the map's edges from coming inside the window. A map 2000 wide in a window of 800 may
    // lie from -1200 to 0. If the map is narrower than the window, `end` is positive, so `min` and
    // `max` put the limits in the order that `clamp` requires.
    const auto within = [](float at, float end) { return std::clamp(at, std::min(end, 0.f), std::max(end, 0.f)); };
    map->runAction(
        Do::moveTo(0.5f, {within(shift.x, window.width - size.width), within(shift.y, window.height - size.height)}));
}
