// The field of diamond tiles on which the city battle and the battle between servers are fought. A step in x
// leads up and to the right, one in y down and to the right.
//
//     constexpr TileGrid grid{.columns = 28, .rows = 16, .origin = {16, 699}};
//     for (int direction = 0; direction < Tile::Directions; ++direction)
//         add(m_map, makeArrow(Arrow::Walk, direction), grid.positionOf(own.neighbour(direction)));
#pragma once
#include <compare>
#include <string>
#include <vector>

#include "engine/CCMenu.h"
#include "engine/CCSprite.h"

struct Tile {
    int x = 0, y = 0;
    auto operator<=>(const Tile&) const = default;

    static constexpr int Directions = 8;  // clockwise on the screen, the first one up
    Tile neighbour(int direction) const;

    // Converts a tile to the tag of a node or to a text like "3,7", and back.
    int tag() const { return x << 16 | y; }
    static Tile ofTag(int tag) { return {tag >> 16, tag & 0xffff}; }
    std::string key() const { return std::to_string(x) + "," + std::to_string(y); }
    static Tile ofKey(const std::string& key);
};

struct TileGrid {
    int columns, rows;
    CCPoint origin;  // the middle of the tile 0,0 on the map

    constexpr int size() const { return columns * rows; }
    bool has(Tile tile) const { return tile.x >= 0 && tile.y >= 0 && tile.x < columns && tile.y < rows; }
    // The index counts row by row, as in `AStar`.
    size_t indexOf(Tile tile) const { return size_t(tile.x + tile.y * columns); }
    Tile tileAt(int index) const { return {index % columns, index / columns}; }
    CCPoint positionOf(Tile tile) const;  // also for tiles outside the grid
    // Converts texts like "3,7" to tiles. Leaves out tiles outside the grid.
    std::vector<Tile> tilesOf(const std::vector<std::string>& keys) const;
    // Adds a button for each tile, in the order of `indexOf`. The button's tag is `tile.tag()`.
    std::vector<CCMenuItem*> addButtons(CCMenu* menu, const Callback<Tile>& tapped) const;
};

// The arrows around the player's own army, and the circle below it. Load the sheets GZ001 to GZ009 and citybattle_zd
// first.
enum class Arrow { Walk, Blocked, Attack };
CCSprite* makeArrow(Arrow arrow, int direction);
CCSprite* makeOwnCircle();
// Returns an action that plays the frames name_01.png, name_02.png and so on in an endless loop.
CCAction* getDirectionAction(const std::string& name, int frameCount);
// Returns an action to run on the map. It keeps `node` in the middle of the window, as far as the map reaches.
CCAction* followOnMap(const CCNode* map, CCNode* node);
// Moves the map smoothly until `place` is in the middle of the window, as far as the map reaches.
void centreOnMap(CCNode* map, CCPoint place);
