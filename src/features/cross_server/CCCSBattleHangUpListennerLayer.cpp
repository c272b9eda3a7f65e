#include "features/cross_server/CCCSBattleHangUpListennerLayer.h"

#include "features/cross_server/CSBattleFightLayer.h"
#include "net/messages/city_life.h"
#include "state/CCDataUitls.h"
#include "state/cross_server.h"

using namespace Protocol;
using namespace CSBattle;

static bool isWanted(Skill skill) { return G::s_selectBuySkill[skill - 1]; }
static int chosenCountry() { return G::s_selectCountry == 1 || G::s_selectCountry == 2 ? G::s_selectCountry : 3; }
static std::optional<Tile> firstTile(const auto& fits) {
    for (int x = 0; x < Grid.columns; ++x)
        for (int y = 0; y < Grid.rows; ++y)
            if (fits(Tile{x, y})) return Tile{x, y};
    return std::nullopt;
}
static std::optional<Tile> firstGate(const Field& field, const auto& leadsThere) {
    const auto gate = std::ranges::find_if(field.gates, leadsThere, &Field::Gate::toMapId);
    return gate == field.gates.end() ? std::nullopt : std::optional(gate->tile);
}

CCCSBattleHangUpListennerLayer::CCCSBattleHangUpListennerLayer(CSBattleFightLayer* fightLayer)
    : m_fightLayer(fightLayer), m_field(fightLayer->field()) {
    std::vector<bool> walkable;
    for (int index = 0; index < Grid.size(); ++index)
        walkable.push_back(m_field.is(Field::Movable | Field::Water | Field::Camp, Grid.tileAt(index)) &&
                           !m_field.is(Field::Reborn, Grid.tileAt(index)));
    m_pathFinder.loadMap(Grid.columns, Grid.rows, walkable);
    schedule(&CCCSBattleHangUpListennerLayer::hangUpListenner, 1);
}

void CCCSBattleHangUpListennerLayer::hangUpListenner(float) {
    if (!G::s_isStartCSBattleHangUp || G::s_isChangeMap) return;
    m_self = m_fightLayer->selfTile();
    if (tryToBuySkill() || tryToChangeMap() || tryToRecover()) return;
    if (moveCoolDownLeft() > 0) return toast(game_str("cities.battle.text15"), Yellow);
    if (!tryToUseSkills()) advance();
}

bool CCCSBattleHangUpListennerLayer::tryToBuySkill() {
    if (m_fightLayer->isBuyingSkill()) return false;
    for (Skill skill : Skills) {
        if (!isWanted(skill) || owns(skill)) continue;
        m_fightLayer->buySkill(skill);  // sends no request if the player has too little gold
        if (m_fightLayer->isBuyingSkill()) return true;
    }
    return false;
}

bool CCCSBattleHangUpListennerLayer::tryToChangeMap() {
    const Field::Gate* gate = m_field.gateOn(m_self);
    if (!gate || !std::exchange(G::s_isNeedChangeMap, false)) return false;
    m_fightLayer->moveTo(gate->toMapId, gate->to);
    return true;
}

// Leads a weak army to a camp on a map of its own country, and drafts soldiers there.
bool CCCSBattleHangUpListennerLayer::tryToRecover() {
    if (isAsking(S_2_C_DRAFT_RES)) return true;
    if (!isTooWeak()) return false;
    if (m_field.isOwn() && !m_field.is(Field::Camp, m_self)) {
        aStarMoveToDestination(firstCamp());
        return false;
    }
    if (G::charInfo.food == 0) {
        toast(game_str("Dialog.draft.text1"), Yellow);
        return true;
    }
    if (!m_field.isOwn()) {
        aStarMoveToDestination(chooseGateTowardsHome());
        return true;
    }
    const int32_t count = CCDataUitls::getMaxDraft(G::charInfo.soldiers, G::charInfo.food);
    if (count <= 0) return false;
    request(Packet_C2S_Draft{0, uint32_t(count), 0}, {S_2_C_DRAFT_RES});
    return true;
}

bool CCCSBattleHangUpListennerLayer::tryToUseSkills() {
    if (m_fightLayer->isAsking(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE)) return false;
    const auto isAtHand = [](Skill skill) { return isWanted(skill) && owns(skill); };
    if (const auto target = firstTarget(FireBurn);
        isAtHand(FireBurn) && target && !m_field.is(Field::Reborn, *target)) {
        m_fightLayer->useSkill(FireBurn, target);
        return true;
    }
    if (isAtHand(RushCar) && m_field.isAttackByRushCar(m_self)) m_fightLayer->useSkill(RushCar);
    if (isAtHand(RepairCity) && m_field.isOwnCamp(m_self)) {
        if (G::s_csCityLifeNumMap[m_field.mapNo] == fullLife(m_field.mapNo))
            refuse("cs.battle.text36");
        else
            m_fightLayer->useSkill(RepairCity);
    }
    if (const auto target = firstTarget(SuddenAttack); isAtHand(SuddenAttack) && target)
        m_fightLayer->useSkill(SuddenAttack, target);
    return false;
}

// Moves the army towards an enemy on this map. When no enemy is left on a foreign map, the army attacks the camp there.
// When no enemy is left on a map of the player's country, the army leaves through a gate, unless the player has chosen
// to defend his country.
void CCCSBattleHangUpListennerLayer::advance() {
    if (const auto enemy = firstTarget(SuddenAttack)) return aStarMoveToDestination(*enemy);
    if (!m_field.isOwn()) return aStarMoveToDestination(firstCamp());
    if (chosenCountry() == G::charInfo.country) return;
    const auto gate = gateTowardsEnemy();
    if (gate == m_self)
        G::s_isNeedChangeMap = true;
    else
        aStarMoveToDestination(gate.value_or(Tile{}));
}

std::optional<Tile> CCCSBattleHangUpListennerLayer::firstTarget(Skill skill) const {
    return firstTile([&](Tile tile) { return m_field.isTarget(skill, tile, m_self); });
}
Tile CCCSBattleHangUpListennerLayer::firstCamp() const {
    return firstTile([&](Tile tile) { return m_field.is(Field::Camp, tile) && !m_field.is(Field::Reborn, tile); })
        .value_or(Tile{});
}
Tile CCCSBattleHangUpListennerLayer::chooseGateTowardsHome() const {
    auto gate = firstGate(m_field, isOwnMap);
    if (!gate) gate = firstGate(m_field, [](int mapNo) { return mapNo == Maps; });  // the map in the middle
    if (gate) G::s_isNeedChangeMap = true;
    return gate.value_or(Tile{});
}
std::optional<Tile> CCCSBattleHangUpListennerLayer::gateTowardsEnemy() const {
    for (int wanted : {G::s_selectMidCountry + 4, chosenCountry()})
        if (const auto gate = firstGate(m_field, [&](int mapNo) { return mapNo == wanted && !isOwnMap(mapNo); }))
            return gate;
    if (const auto gate = firstGate(m_field, [](int mapNo) { return !isOwnMap(mapNo); })) return gate;
    return m_field.gates.empty() ? std::nullopt : std::optional(m_field.gates.back().tile);
}

void CCCSBattleHangUpListennerLayer::aStarMoveToDestination(Tile to) {
    if (to != m_self && m_pathFinder.findPath(m_self.x, m_self.y, to.x, to.y) && m_pathFinder.getPath().size() >= 2)
        m_fightLayer->moveTo(m_field.mapNo, Grid.tileAt(m_pathFinder.getPath()[1]));
}
