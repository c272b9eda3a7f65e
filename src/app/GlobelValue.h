// Variables that hold the state of the game. Most others are in state/<area>.h.
//
// The `extern` variables are defined in net/handlers/. Otherwise this header would have to include their messages.
//
// `generalMap` and `itemMap` own their records. `generalList` and `itemList` only point to them, so code that removes a
// record must also remove its pointer. `generalMap` can also contain generals that the player hasn't hired.
#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/Building.h"
#include "app/CostNotice.h"
#include "app/Discount.h"
#include "app/Mark.h"

namespace Protocol {
struct Packet_S2C_AccountInfo;
struct Packet_S2C_AllFormationInfo;
struct Packet_S2C_AllGeneralInfo;
struct Packet_S2C_CharInfo;
struct Packet_S2C_CharTimeInfo;
struct Packet_S2C_CitysInfo;
struct Packet_S2C_GameTimeUpdate;
struct Packet_S2C_KeepActive;
struct Packet_S2C_PeerLocalServerId;
struct Packet_S2C_RankPowerAttriInfo;
struct SGeneralInfo;
}  // namespace Protocol
class CCXMLData;
struct BuildingInfo;
struct ItemData;

namespace GlobelValue {

// Shared by many features
inline std::map<uint32_t, Mark> s2c_msg;  // by message id; `net/Handlers.h` explains the marks
extern Protocol::Packet_S2C_KeepActive s_keepActive;
inline int32_t s_serverTimeDeltaT = 0;  // server time minus local time in seconds
extern Protocol::Packet_S2C_GameTimeUpdate gameTime;
extern Protocol::Packet_S2C_CharTimeInfo charTimeInfo;  // cool-downs and deadlines
extern Protocol::Packet_S2C_AccountInfo accinfo;
extern Protocol::Packet_S2C_CharInfo charInfo;  // the player's ids, resources and counters
extern Protocol::Packet_S2C_CitysInfo citysInfo;
// The index is a `Building`.
extern std::optional<BuildingInfo> buildings[40];
extern std::map<uint32_t, Protocol::SGeneralInfo> generalMap;  // by general id
// The player's generals, sorted by quality; points into `generalMap`.
inline std::vector<Protocol::SGeneralInfo*> generalList;
extern Protocol::Packet_S2C_AllGeneralInfo allGeneralInfo;
inline bool isloadGenerals = false;
extern std::map<uint32_t, ItemData> itemMap;  // by unique id
inline std::vector<ItemData*> itemList;       // the items of `itemMap`; `ItemStore::sort` sorts them
inline bool isLoadItems = false;
extern Protocol::Packet_S2C_AllFormationInfo allFormationInfo;
inline bool isloadFormationInfo = false;
extern Protocol::Packet_S2C_RankPowerAttriInfo rankPowerAtriInfo;  // fight force and the parts that it consists of
extern Protocol::Packet_S2C_PeerLocalServerId localServerId;
inline std::map<std::string, std::string> gameServerNames;    // by server id
inline std::map<std::string, std::string> gameServerAddress;  // by server id
// `CostNotice` lists questions to the player, mostly about costs. True if the question is switched off.
inline std::map<CostNotice, bool> isHasCostNotice;
inline int32_t areaPage = 1;
inline int32_t currWorldId = 0;
inline bool s_isSpecialVersion = false;
inline bool isAllowedDownload = false;
// True until the game has asked the player to join the running city battle, or has entered it for him.
inline bool s_isFirstInGame = true;

// Device, build and settings
inline float scaleX = 1;  // screen width / 800
inline float scaleY = 1;  // screen height / 480
inline float g_GuideScale = 1.5f;
inline float backSoundVoice = 0.5f;   // music volume, 0 to 1
inline float effecSoundVoice = 0.5f;  // effect volume
inline std::string s_isOpenDebug;     // "true" turns on the diagnostic log
inline std::string sdcardPath;
inline std::string game_resource_root_path;
inline std::string gameApkDownLoadPath = "/sdcard/kep_download/apk/kep_vorn.apk";
inline std::string gameVersionName = "1.7.4.0";
inline std::string true_version = "1.8.5.0";
inline std::string gameVersionCode;
inline std::string current_chanel_flag;  // distribution channel
inline std::string current_server_flag;
inline std::string current_chanel_modify_pwd;
inline std::string current_android_deviceName;
inline std::string current_android_version;
inline std::string currend_android_deviceId;
inline std::string s_imei;
inline std::string s_androidId;
inline std::string s_quolta_aid;
inline std::string tobrun_channel;
inline std::string s_gameIsSamll;
inline std::string s_isNeedCheck;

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

// Settings for automatic talks in the tavern, automatic searches in the harem, and automatic patrols. The server stores
// them as a JSON text.
std::string getGameConfigStr();
void sendGameConfig();

}  // namespace GlobelValue
namespace G = GlobelValue;
