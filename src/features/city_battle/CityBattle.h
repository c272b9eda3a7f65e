// What the screens of the city's defence share.
#pragma once
#include "features/tile_war/TileGrid.h"
#include "state/city_battle.h"
#include "ui/Widgets.h"

namespace CityBattle {
inline constexpr TileGrid Grid{.columns = 28, .rows = 16, .origin = {16, 699}};
inline constexpr uint32_t SoldiersForAssault = 20000;  // on a gate or a camp
inline constexpr int CoinsForReturn = 20, TopSoldierLevel = 5;
inline constexpr size_t ItemSlots = 4;
inline constexpr ccColor3B Cyan{0, 255, 255}, Lemon{255, 255, 99};

inline const Protocol::Player* own() { return G::s_cityBattleFormation.own(); }
inline Tile tileOf(const Protocol::Player& player) { return {player.x, player.y}; }
int64_t currentBattleCoins();  // they grow by one a second
int moveCoolDownLeft();
int gateHealth(int gateId);  // 0 for one that the server has not named
bool isOnOwnHomeTile();
bool isOnOwnRebornTile();
// Tells the player where he has too few.
bool hasCoins(int64_t price);
// A text with a number in its key: those of abilities, rules and rows follow each other.
std::string numberedKey(int number);
// Empty for an outcome that has no words.
std::string describe(const Protocol::Packet_S2C_CityDefenseBattleFightResult& fight);
CCSprite* addItemIcon(CCNode* parent, int itemId, const Fit& fit);
void addQuitKey(CCNode* screen);
void changeScene(CCScene* scene, float fadeSeconds = 0);
CCScene* returnToCity();  // answers the scene to come
}  // namespace CityBattle
