/*
 * Plays a city battle for the player while the hang-up mode is on. The constructor prepares the
 * map, the enemy's gates and camp, and a timer that calls `hangUpListenner` every second. Each
 * call tries to buy, then to draft, then to march, and a purchase or draft ends the call. `target`
 * picks the goal from the chosen road, and `aStarMoveToDestination` takes one step towards it. As
 * the path is found anew each time, fallen gates change the route without further bookkeeping.
 */
#include "features/city_battle/CCCityBattleHangUpListennerLayer.h"

#include <algorithm>

#include "config/lookups/battleMaps.h"
#include "config/lookups/entries.h"
#include "features/city_battle/CityBattleFightLayer.h"
#include "features/city_battle/CityBattleMenuLayer.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/city_battle.h"
#include "state/city_life.h"

using namespace Protocol;
using CityBattle::Grid;

static Tile homeOfSide(bool isFirst) { return isFirst ? Tile{1, 7} : Tile{26, 7}; }

// The enemy's camp is looked up with `m_isFirstSide`, so that member must be declared before
// `m_enemyCamp`. Members are initialised in the order of their declaration.
CCCityBattleHangUpListennerLayer::CCCityBattleHangUpListennerLayer(CityBattleFightLayer* fightLayer)
    : m_fightLayer(fightLayer),
      m_isFirstSide(CityBattle::own() && CityBattle::own()->side == 1),
      m_enemyCamp(Grid.tilesOf(CCDataTools::getCityBattleHomes(!m_isFirstSide))) {
    // The path avoids the tiles of robbers, even if they are beaten.
    std::vector<bool> walkable(Grid.size());
    // Tiles are closed unless listed, and the robbers' tiles are closed again afterwards. So this
    // loop must come first.
    for (Tile tile : Grid.tilesOf(CCDataTools::getCityMoveAbleTile())) walkable[Grid.indexOf(tile)] = true;
    for (const CCXMLData& robber : CCDataTools::getCityBattleRobbers())
        if (const Tile tile = Tile::ofKey(robber.text("TextValue")); Grid.has(tile))
            walkable[Grid.indexOf(tile)] = false;
    m_pathFinder.loadMap(Grid.columns, Grid.rows, walkable);
    // Gates 1 to 6 belong to the first side and the later ones to the second. The comparison keeps
    // only the enemy's: a player on the first side gets the gates above 6.
    for (const CCXMLData& gate : CCDataTools::getCityBattleGates())
        if ((gate.number("id") > 6) == m_isFirstSide)
            m_enemyGates[gate.number("id")] = Tile::ofKey(gate.text("TextValue"));

    for (uint32_t id : {S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES, S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES})
        await(
            {id}, [this] { m_fightLayer->menuLayer()->reloadItemMenu(); }, EachTime);
    schedule(&CCCityBattleHangUpListennerLayer::hangUpListenner, 1);
}

void CCCityBattleHangUpListennerLayer::hangUpListenner(float) {
    const Player* own = CityBattle::own();
    if (!G::s_isStartCityBattleHangUp || !own) return;
    // Nothing else is tried while the army must wait, not even a purchase.
    if (CityBattle::moveCoolDownLeft() > 0) return toast(game_str("cities.battle.text15"), Yellow);
    if (tryToBuy(*own) || tryToDraft()) return;
    const Tile here = CityBattle::tileOf(*own);
    if (!CityBattleMenuLayer::isCanZB() && G::charInfo.soldiers < CityBattle::SoldiersForAssault) {
        if (CityBattle::currentBattleCoins() >= CityBattle::CoinsForReturn)
            request(Packet_C2S_CityDefenseBattleReturnCamp(), {S_2_C_CITY_DEFENSE_BATTLE_RETURN_CAMP_RES});
        else
            aStarMoveToDestination(here, homeOfSide(m_isFirstSide));
    }
    // The range matches the three roads in `target`, which uses the value as an index without
    // checking it.
    if (G::s_selectWay >= 0 && G::s_selectWay < 3) aStarMoveToDestination(here, target());
}

// Buys what the player has chosen. Sends the requests through the same screens as a purchase by hand. Otherwise he
// could pay for the same thing twice.
bool CCCityBattleHangUpListennerLayer::tryToBuy(const Player& own) {
    CityBattleMenuLayer* menu = m_fightLayer->menuLayer();
    // A pending purchase counts as an action. Coins and items are still those from before it, so a
    // further decision would rest on old numbers.
    if (menu->isAsking(S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES, S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES) ||
        m_fightLayer->isAsking(S_2_C_CITY_DEFENSE_BATTLE_CHANGE_SHAPE_RES))
        return true;
    const int line = G::s_firstBuy;
    const bool isBesideCamp = CityBattle::tileOf(own).key() == tileBesideCamp(m_isFirstSide);
    if (line < 0 || line > 6 || (!isBesideCamp && !CityBattle::isOnOwnHomeTile())) return false;
    const auto buy = [](Widgets* screen, const CCXMLData& goods, const auto& message, uint32_t reply) {
        // The coins must exceed the cost: with a cost of 100, the purchase needs 101.
        if (!goods || CityBattle::currentBattleCoins() <= goods.number("cost")) return false;
        screen->request(message, {reply});
        return true;
    };
    if (line == 0)
        return own.soldierLevel < CityBattle::TopSoldierLevel &&
               buy(m_fightLayer, CCDataTools::getCityBattleSoldier(own.soldierLevel + 1),
                   Packet_C2S_CityDefenseBattleChangeShape(), S_2_C_CITY_DEFENSE_BATTLE_CHANGE_SHAPE_RES);
    const auto& items = G::s_cityBattleField.items;
    if (const auto held = std::ranges::find(items, line, [](int id) { return id / 10; }); held != items.end()) {
        // Without a following item, the line is complete and the army goes on to draft or march.
        const int next = CCDataTools::getCityBattleItem(*held).number("nextId");
        return next > 0 &&
               buy(menu, CCDataTools::getCityBattleItem(next), Packet_C2S_CityDefenseBattleUpgradeEquip{*held},
                   S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES);
    }
    const auto first = uint8_t(line * 10 + 1);
    return items.size() < CityBattle::ItemSlots &&
           buy(menu, CCDataTools::getCityBattleItem(first), Packet_C2S_CityDefenseBattleBuyEquip{first},
               S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES);
}

// After a draft, the army may take a step before the next draft. Otherwise it would never leave the tile.
bool CCCityBattleHangUpListennerLayer::tryToDraft() {
    if (isAsking(S_2_C_DRAFT_RES)) return true;
    // `exchange` clears the flag while reading it, so a draft is skipped only once.
    if (std::exchange(m_hasDrafted, false) || !CityBattleMenuLayer::isCanZB()) return false;
    if (G::charInfo.food == 0) {
        toast(game_str("Dialog.draft.text1"), Yellow);
        // Without food the army can't draft. Returning true makes it stay instead of marching on.
        return true;
    }
    G::maxDraftNum = CCDataUitls::getMaxDraft(G::charInfo.soldiers, G::charInfo.food);
    request(Packet_C2S_Draft{0, uint32_t(G::maxDraftNum), G::s_cityBattleFormation.battleId}, {S_2_C_DRAFT_RES});
    return m_hasDrafted = true;
}

// The next target: the first gate on the chosen road that still stands, then the enemy's camp.
Tile CCCityBattleHangUpListennerLayer::target() const {
    // The first index is the player's side, the second his road. On the first side, road 0 leads
    // to gate 8, then to gate 12, then to the camp. Gates without health are skipped.
    static constexpr int roads[2][3][2] = {{{8, 12}, {7, 10}, {11, 9}}, {{2, 6}, {4, 1}, {5, 3}}};
    for (int id : roads[m_isFirstSide ? 0 : 1][G::s_selectWay])
        if (CityBattle::gateHealth(id) > 0 && m_enemyGates.contains(id)) return m_enemyGates.at(id);
    return homeOfSide(!m_isFirstSide);
}

void CCCityBattleHangUpListennerLayer::aStarMoveToDestination(Tile from, Tile to) {
    // The path starts with the army's own tile, so entry 1 is the next step. On the target itself
    // there would be no such entry, which is why equal tiles return early.
    if (from == to || !m_pathFinder.findPath(from.x, from.y, to.x, to.y)) return;
    const Tile next = Grid.tileAt(m_pathFinder.getPath()[1]);
    // The next tile decides which message is due: a gate that stands needs its own request, and a
    // camp tile an attack. A fallen gate is crossed like any other tile.
    for (const auto& [id, tile] : m_enemyGates)
        if (tile == next && CityBattle::gateHealth(id) > 0)
            return send(Packet_C2S_CityDefenseBattleMoveToGate{uint8_t(id)});
    if (std::ranges::count(m_enemyCamp, next)) return m_fightLayer->attackCamp(next);
    send(Packet_C2S_CityDefenseBattleMove{uint8_t(next.x), uint8_t(next.y)});
}
