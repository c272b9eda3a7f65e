/*
 * Answers questions about the running battle from the shared state and gives the battle's screens
 * common messages, icons and scene changes. The functions keep no data of their own, so an answer
 * holds only for the moment of the call.
 */
#include "features/city_battle/CityBattle.h"

#include <algorithm>
#include <cstdio>

#include "config/lookups/battleMaps.h"
#include "config/lookups/entries.h"
#include "scenes/CCMainCtiyScene.h"
#include "ui/BackKey.h"

namespace CityBattle {
int64_t currentBattleCoins() {
    // Adds the seconds since the coins were last counted. With 100 coins counted 12 seconds ago,
    // the result is 112.
    return G::s_cityBattleField.coins + Arrived::now() - G::s_cityBattleField.coinsCounted.at;
}
int moveCoolDownLeft() { return int(G::s_cityBattleMoveCDTimes.rest.left()); }
int gateHealth(int gateId) {
    // A caller can't tell a gate that is missing here from one whose health is 0.
    const auto health = G::s_cityBattleHealth.find(gateId);
    return health == G::s_cityBattleHealth.end() ? 0 : health->second;
}

static bool standsOn(std::vector<std::string> (*tilesOfSide)(bool isFirst)) {
    // Without an own player in the formation, the answer is false.
    const Protocol::Player* player = own();
    return player && std::ranges::count(Grid.tilesOf(tilesOfSide(player->side == 1)), tileOf(*player));
}
bool isOnOwnHomeTile() { return standsOn(CCDataTools::getCityBattleHomes); }
bool isOnOwnRebornTile() { return standsOn(CCDataTools::getCityBattleReborns); }

bool refusesWithoutCoins(int64_t price) {
    // A price of 0 or less passes with any number of coins from 0 up, which matters when a refund
    // exceeds the price.
    if (currentBattleCoins() >= price) return false;
    toast(game_str("cities.battle.text64"), Yellow);
    return true;
}

std::string numberedKey(int number) {
    char key[32];
    std::snprintf(key, sizeof key, "cities.battle.text%d", number);
    return key;
}
std::string describe(const Protocol::Packet_S2C_CityDefenseBattleFightResult& fight) {
    if (fight.outcome < fight.AttackerWon || fight.outcome > fight.Drawn) return "";
    const std::string server = fight.opponentServer.str();
    // Each group of texts starts with the one for `AttackerWon`. The groups start at 52 without a
    // server name, at 55 if the player attacked and at 58 if he defended.
    const int first = server.empty() ? 52 : fight.isAttacker == 1 ? 55 : 58;
    return game_str(numberedKey(first + fight.outcome - fight.AttackerWon),
                    G::s_cityBattleFormation.nameOf(fight.opponentId, server));
}

CCSprite* addItemIcon(CCNode* parent, int itemId, const Fit& fit) {
    const CCXMLData item = CCDataTools::getCityBattleItem(itemId);
    if (item) return addPicture(parent, "Image/" + item.text("icon"), fit);
    // An unknown item still gets a sprite, so callers can use the result in both cases.
    CCSprite* unknown = addSpriteFrame(parent, fit.placeholder, fit.at.value_or(middle(parent)));
    unknown->setScale(fit.scale);
    return unknown;
}

void addQuitKey(CCNode* screen) {
    add(screen, make<BackKey>([] { askToQuit("notice.end.game", 1000287, 1011); }));
}
void changeScene(CCScene* scene, float fadeSeconds) {
    CCDirector::shared().replaceScene(scene, fadeSeconds);
    TextureCache::shared().removeUnused();
}
CCScene* returnToCity() {
    auto* city = make<CCMainCtiyScene>();
    changeScene(city, 0.5f);
    return city;
}
}  // namespace CityBattle
