// What the screens of the battle between servers share.
#pragma once
#include <optional>

#include "features/tile_war/TileGrid.h"
#include "net/messages/character.h"
#include "state/cross_server.h"
#include "ui/Widgets.h"

namespace CSBattle {
inline constexpr TileGrid Grid{.columns = 12, .rows = 12, .origin = {161, 591}};
inline constexpr int Maps = 7;  // from 1; the first three are the homes of the countries
inline constexpr uint32_t SkillPrice = 20;
enum Skill { NoSkill, RushCar, FireBurn, QuickWalk, SuddenAttack, RepairCity };
inline constexpr Skill Skills[] = {RushCar, FireBurn, QuickWalk, SuddenAttack, RepairCity};

inline bool isOwnMap(int mapNo) { return G::s_csMapIdAndBelongToCountryId[mapNo] == G::charInfo.country; }
inline bool isTooWeak() { return G::charInfo.soldiers < 20000; }  // to attack a camp
bool owns(Skill skill);
int moveCoolDownLeft();
std::string mapName(int mapNo);
int fullLife(int mapNo);
// As the attacker or the defender is told it. Empty where the player is not that one.
std::string describe(const Protocol::Packet_S2C_CrossServerBattleFightNotice& fight, bool asAttacker);
void leave();

// One map: what its file says of the tiles, and what the server says of the armies on them.
class Field {
public:
    enum Kind { Movable = 1, Camp = 2, Water = 4, Reborn = 8, Observe = 16 };
    struct Gate {
        Tile tile, to;
        int toMapId;
        std::optional<Tile> pass;  // the neighbour to which it opens, perhaps beyond the edge
    };
    explicit Field(int number);

    bool is(int kinds, Tile tile) const { return Grid.has(tile) && (m_kinds[Grid.indexOf(tile)] & kinds); }
    bool isOwn() const { return isOwnMap(mapNo); }
    bool isOwnCamp(Tile tile) const { return is(Camp, tile) && isOwn(); }
    bool isEnemyCamp(Tile tile) const { return is(Camp, tile) && !isOwn(); }
    const Protocol::Cell& cell(Tile tile) const { return cellOf(mapNo, tile); }
    static const Protocol::Cell& cellOf(int number, Tile tile);  // an empty one beyond the maps
    bool isEnemyHeld(Tile tile) const;
    const Gate* gateOn(Tile tile) const;  // the last one

    bool isAttack(Tile tile) const { return isEnemyHeld(tile) || isEnemyCamp(tile); }
    bool isMovable(Tile tile, Tile from) const;
    bool isAttackByRushCar(Tile from) const;
    static bool isInFireBurn(Tile tile, Tile from);
    bool isMarked(Skill skill, Tile tile, Tile from) const;
    bool isTarget(Skill skill, Tile tile, Tile from) const;

    const int mapNo;
    std::vector<Gate> gates;
    std::optional<Tile> home;  // where its building stands

private:
    std::vector<int> m_kinds;
};
}  // namespace CSBattle
