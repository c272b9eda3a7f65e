#include "features/cross_server/CSBattle.h"

#include "config/lookups/battleMaps.h"
#include "engine/CCDirector.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/isPlayer.h"

namespace CSBattle {
bool owns(Skill skill) { return size_t(skill) <= G::cs_curSkills.size() && G::cs_curSkills[size_t(skill - 1)]; }
int moveCoolDownLeft() { return int(G::cs_battleMoveCDTimes.left()); }
std::string mapName(int mapNo) { return CCDataTools::getSmallMapInfo(mapNo).text("name"); }
int fullLife(int mapNo) { return CCDataTools::getSmallMapInfo(mapNo).number("defCount"); }

std::string describe(const Protocol::Packet_S2C_CrossServerBattleFightNotice& fight, bool asAttacker) {
    static constexpr const char* keys[2][3] = {{"cs.battle.text44", "cs.battle.text45", "cs.battle.text46"},
                                               {"cs.battle.text41", "cs.battle.text42", "cs.battle.text43"}};
    const std::string attacker = fight.attackerName.str(), defender = fight.defenserName.str();
    if (fight.fightResult > fight.Drawn || !isPlayer(asAttacker ? attacker : defender)) return "";
    return game_str(keys[asAttacker][fight.fightResult], asAttacker ? defender : attacker);
}

void leave() {
    Protocol::send(Protocol::Packet_C2S_CrossServerBattleLeave());
    G::s_isLeave = true;
    G::s_isStartCSBattleHangUp = G::s_isInCSBattle = false;
    G::s_csIsSelfAttackCityCamp = 0;
    G::s_csCurInfoTaskAniCountryId = 0;
    CCDirector::shared().replaceScene(make<CCMainCtiyScene>());
    TextureCache::shared().removeUnused();
}

Field::Field(int number) : mapNo(number), m_kinds(Grid.size()) {
    using namespace CCDataTools;
    const auto mark = [this](Kind kind, const std::vector<std::string>& keys) {
        for (Tile tile : Grid.tilesOf(keys)) {
            m_kinds[Grid.indexOf(tile)] |= kind;
            if (kind == Observe && mapNo <= 3 && !home) home = tile;
        }
    };
    mark(Movable, getCSBattleMoveAbleTile(mapNo));
    mark(Water, getCSBattleWaterTile(mapNo));
    mark(Camp, getCSBattleCamp(mapNo));
    mark(Reborn, getCSBattleReborns(mapNo));
    mark(Observe, getCSBattleObserve(mapNo));
    for (const CCXMLData& entry : getCSBattleGateInfo(mapNo)) {
        Gate gate{{entry.number("x"), entry.number("y")},
                  {entry.number("toX"), entry.number("toY")},
                  entry.number("toMapId"),
                  std::nullopt};
        static constexpr std::pair<const char*, int> sides[] = {{"right", 1}, {"bottom", 3}, {"left", 5}, {"top", 7}};
        for (const auto& [side, direction] : sides)
            if (entry.text("dir") == side) gate.pass = gate.tile.neighbour(direction);
        gates.push_back(gate);
    }
}

const Protocol::Cell& Field::cellOf(int number, Tile tile) {
    static constexpr Protocol::Cell empty;
    return number >= 0 && number <= Maps && Grid.has(tile) ? G::s_csMapCells[number][tile.x][tile.y] : empty;
}
bool Field::isEnemyHeld(Tile tile) const {
    return cell(tile).armyCount > 0 && cell(tile).countryId != G::charInfo.country;
}
auto Field::gateOn(Tile tile) const -> const Gate* {
    const auto gate = std::ranges::find(gates.rbegin(), gates.rend(), tile, &Gate::tile);
    return gate == gates.rend() ? nullptr : &*gate;
}

bool Field::isMovable(Tile tile, Tile from) const {
    if (is(Reborn, tile)) return false;
    return is(Movable | Water, tile) || isOwnCamp(tile) ||
           std::ranges::any_of(gates, [&](const Gate& gate) { return gate.tile == from && gate.pass == tile; });
}
bool Field::isAttackByRushCar(Tile from) const {
    for (int direction = 0; direction < Tile::Directions; ++direction)
        if (isEnemyCamp(from.neighbour(direction))) return true;
    return false;
}
bool Field::isInFireBurn(Tile tile, Tile from) {
    return std::abs(tile.x - from.x) <= 2 && std::abs(tile.y - from.y) <= 2;
}

static bool isWithinQuickWalk(const Field& field, Tile tile) {
    if (!field.is(Field::Movable | Field::Water, tile)) return field.isOwnCamp(tile);
    return !field.is(field.isOwn() ? Field::Reborn : Field::Camp, tile) && !field.isEnemyHeld(tile);
}
bool Field::isMarked(Skill skill, Tile tile, Tile from) const {
    if (skill == QuickWalk) return tile != from && isWithinQuickWalk(*this, tile);
    return skill == SuddenAttack || (skill == FireBurn && isInFireBurn(tile, from));
}
bool Field::isTarget(Skill skill, Tile tile, Tile from) const {
    if (skill == QuickWalk) return isMarked(skill, tile, from) && !is(Reborn, tile) && !isEnemyHeld(tile);
    const bool isExposed = isEnemyHeld(tile) && !is(Reborn, tile);
    if (skill == FireBurn) return isInFireBurn(tile, from) && (isExposed || isEnemyCamp(tile));
    return skill == SuddenAttack && isExposed;
}
}  // namespace CSBattle
