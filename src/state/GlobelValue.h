// Variables that hold the state of the game. Most others are in state/<area>.h.
//
// The `extern` variables are defined in GlobelValue.cpp. Otherwise this header would have to include their messages.
//
// `generalMap` and `itemMap` own their records. `generalList` and `itemList` only point to them, so code that removes a
// record must also remove its pointer. `generalMap` can also contain generals that the player hasn't hired.
#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/device.h"
#include "net/Mark.h"
#include "state/Building.h"
#include "state/CostNotice.h"
#include "state/Discount.h"

namespace Protocol {
struct Packet_S2C_AccountInfo;
struct Packet_S2C_AllFormationInfo;
struct Packet_S2C_AllGeneralInfo;
struct Packet_S2C_CharInfo;
struct Packet_S2C_CharTimeInfo;
struct Packet_S2C_CitysInfo;
struct Packet_S2C_GameTimeUpdate;
struct Packet_S2C_PeerLocalServerId;
struct Packet_S2C_RankPowerAttriInfo;
struct SGeneralInfo;
}  // namespace Protocol
class CCXMLData;
struct BuildingInfo;
struct ItemData;

namespace GlobelValue {

// Shared by many features

extern Protocol::Packet_S2C_GameTimeUpdate gameTime;    // year and season in the game's own calendar
extern Protocol::Packet_S2C_CharTimeInfo charTimeInfo;  // the player's cool-downs, like the wait for his next battle
extern Protocol::Packet_S2C_AccountInfo accinfo;        // the player's name, his VIP level, and the sum of his payments
extern Protocol::Packet_S2C_CharInfo charInfo;          // the player's main data, like his country, silver and food
// The player's buildings, collected from several messages. Other code should read `buildings` instead.
extern Protocol::Packet_S2C_CitysInfo citysInfo;
// The player's buildings, by number (see `Building`). An entry is empty if he doesn't have the building.
extern std::optional<BuildingInfo> buildings[40];
// Data of the player's generals, and of some that he could hire, by general id.
extern std::map<uint32_t, Protocol::SGeneralInfo> generalMap;
// The player's generals, sorted by quality; points into `generalMap`.
inline std::vector<Protocol::SGeneralInfo*> generalList;
// The player's main general, and how often he has paid today to improve generals. The generals themselves are in
// `generalList`.
extern Protocol::Packet_S2C_AllGeneralInfo allGeneralInfo;
inline bool isloadGenerals = false;           // true after the server has sent the player's generals
extern std::map<uint32_t, ItemData> itemMap;  // the player's items, by unique id
inline std::vector<ItemData*> itemList;       // the player's items, sorted by `ItemStore::sort`; points into `itemMap`
inline bool isLoadItems = false;              // true after the server has sent the player's items
// The player's formations, and the id of the one that he uses.
extern Protocol::Packet_S2C_AllFormationInfo allFormationInfo;
inline bool isloadFormationInfo = false;  // true after the server has sent the player's formations
// The player's fight force, and the values from which the game calculates it.
extern Protocol::Packet_S2C_RankPowerAttriInfo rankPowerAtriInfo;
extern Protocol::Packet_S2C_PeerLocalServerId localServerId;  // id and name of the server on which the player plays
inline std::map<std::string, std::string> gameServerNames;    // names of servers, by server id
inline std::map<std::string, std::string> gameServerAddress;  // addresses of servers, by server id
// Questions that the game can ask the player, mostly before he pays something. An entry is true if he has switched off
// the question.
inline std::map<CostNotice, bool> isHasCostNotice;
inline int32_t areaPage = 1;     // the page of the area map that is on the screen, from 1
inline int32_t currWorldId = 0;  // the city of the world map whose area or fields are on the screen
// True in the restricted edition, which has no mall, for example. A web service switches it on.
inline bool s_isSpecialVersion = false;
inline bool isAllowedDownload = false;  // true if the player allows downloads of pictures without Wi-Fi
// True until the game has invited the player to the current city battle, or has entered the battle for him.
inline bool s_isFirstInGame = true;

// Sort orders: true if `a` comes before `b`.
bool eqComp(const ItemData* a, const ItemData* b);
bool generalCmp(const Protocol::SGeneralInfo* a, const Protocol::SGeneralInfo* b);
bool generalHealthCmp(const Protocol::SGeneralInfo* a, const Protocol::SGeneralInfo* b);
bool generalXMLCmp(CCXMLData a, CCXMLData b);

// Lists of the player's items. Don't keep the pointers: the next message may delete an item.
std::vector<ItemData*> getEqItems();
std::vector<ItemData*> getEqItemsSameType(int32_t type);
std::vector<ItemData*> getIntensifyItems();
std::vector<ItemData*> getIntensifyItemsWithoutRebuild(int32_t without, int32_t orWithout, bool skipEntered);
std::vector<ItemData*> getEtchedHouseItems();
std::vector<ItemData*> getCanCastItems();
std::vector<ItemData*> getUtensilsItems();
std::vector<ItemData*> getStorageItems();
std::vector<ItemData*> getGeneralItems(uint32_t generalId);
int32_t getStorageItemsNumById(int32_t itemId);
// Returns the `uniqueId` of each item that has this `itemId` and isn't worn.
std::vector<int32_t> getStorageDBIdById(int32_t itemId);

// Prices, bonuses and building levels
bool isCanBuyOrder();
int32_t getBuyOrderCost();
int64_t s_getDiscountedValue(Discount of, int64_t price);
int32_t s_getFestivalAddValue(int32_t kind, int32_t amount);
int32_t buildingLevel(uint32_t building);  // 0 if `buildings` doesn't contain it
int32_t mainLevel();                       // the main building's level, which unlocks many features

}  // namespace GlobelValue
namespace G = GlobelValue;
