// Functions and rules that the screens of the battle between servers share.
#pragma once
#include <optional>

#include "features/tile_war/TileGrid.h"
#include "net/messages/character.h"
#include "state/cross_server.h"
#include "ui/Widgets.h"

namespace CSBattle {
inline constexpr TileGrid Grid{.columns = 12, .rows = 12, .origin = {161, 591}};
inline constexpr int Maps = 7;  // numbered from 1; maps 1 to 3 are the countries' homes
inline constexpr uint32_t SkillPrice = 20;
enum Skill { NoSkill, RushCar, FireBurn, QuickWalk, SuddenAttack, RepairCity };
inline constexpr Skill Skills[] = {RushCar, FireBurn, QuickWalk, SuddenAttack, RepairCity};

inline bool isOwnMap(int mapNo) { return G::s_csMapIdAndBelongToCountryId[mapNo] == G::charInfo.country; }
inline bool isTooWeak() { return G::charInfo.soldiers < 20000; }  // too weak to attack a camp
bool owns(Skill skill);
int moveCoolDownLeft();
std::string mapName(int mapNo);
int fullLife(int mapNo);
// Describes a fight from the attacker's or the defender's side. Empty if the player wasn't on that side.
std::string describe(const Protocol::Packet_S2C_CrossServerBattleFightNotice& fight, bool asAttacker);
void leave();

// One map of the battle: its tiles and the armies on them.
class Field {
public:
    enum Kind { Movable = 1, Camp = 2, Water = 4, Reborn = 8, Observe = 16 };
    struct Gate {
        Tile tile, to;
        int toMapId;
        // To go through the gate, the player taps this neighbour of `tile`. It can be a tile beyond the map's edge.
        std::optional<Tile> pass;
    };
    explicit Field(int number);

    bool is(int kinds, Tile tile) const { return Grid.has(tile) && (m_kinds[Grid.indexOf(tile)] & kinds); }
    bool isOwn() const { return isOwnMap(mapNo); }
    bool isOwnCamp(Tile tile) const { return is(Camp, tile) && isOwn(); }
    bool isEnemyCamp(Tile tile) const { return is(Camp, tile) && !isOwn(); }
    const Protocol::Cell& cell(Tile tile) const { return cellOf(mapNo, tile); }
    static const Protocol::Cell& cellOf(int number, Tile tile);  // an empty cell if there is no such tile
    bool isEnemyHeld(Tile tile) const;
    const Gate* gateOn(Tile tile) const;  // the last gate if several share the tile

    bool isAttack(Tile tile) const { return isEnemyHeld(tile) || isEnemyCamp(tile); }
    bool isMovable(Tile tile, Tile from) const;
    bool isAttackByRushCar(Tile from) const;
    static bool isInFireBurn(Tile tile, Tile from);
    bool isMarked(Skill skill, Tile tile, Tile from) const;
    bool isTarget(Skill skill, Tile tile, Tile from) const;

    const int mapNo;
    std::vector<Gate> gates;
    std::optional<Tile> home;  // the tile of the country's building, on home maps only

private:
    std::vector<int> m_kinds;
};
}  // namespace CSBattle
