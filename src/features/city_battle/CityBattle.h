// Functions and constants that the screens of the city battle share.
#pragma once
#include "features/tile_war/TileGrid.h"
#include "state/city_battle.h"
#include "ui/Widgets.h"

namespace CityBattle {
inline constexpr TileGrid Grid{.columns = 28, .rows = 16, .origin = {16, 699}};
inline constexpr uint32_t SoldiersForAssault = 20000;  // needed to attack a gate or a camp
inline constexpr int CoinsForReturn = 20, TopSoldierLevel = 5;
inline constexpr size_t ItemSlots = 4;
inline constexpr int Players = 20;  // places in a battle, for both sides together
inline constexpr ccColor3B Cyan{0, 255, 255}, Lemon{255, 255, 99};

inline const Protocol::Player* own() { return G::s_cityBattleFormation.own(); }
inline Tile tileOf(const Protocol::Player& player) { return {player.x, player.y}; }
int64_t currentBattleCoins();  // the coins grow by one each second
int moveCoolDownLeft();
int gateHealth(int gateId);  // 0 if the server hasn't sent this gate
bool isOnOwnHomeTile();
bool isOnOwnRebornTile();
// True if the player has too few coins.
bool refusesWithoutCoins(int64_t price);
// Returns the key "cities.battle.text" with this number at its end.
std::string numberedKey(int number);
// A sentence about the result of a fight. Empty for an unknown outcome.
std::string describe(const Protocol::Packet_S2C_CityDefenseBattleFightResult& fight);
CCSprite* addItemIcon(CCNode* parent, int itemId, const Fit& fit);
void addQuitKey(CCNode* screen);
void changeScene(CCScene* scene, float fadeSeconds = 0);
CCScene* returnToCity();  // returns the new scene
}  // namespace CityBattle
