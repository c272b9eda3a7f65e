#pragma once
#include <map>

#include "net/messages/warehouse.h"

// The longest wait for a new place in the player's storage.
constexpr int LongestCellWait = 720;  // in minutes

namespace GlobelValue {

struct LoadResWareHouseItem {
    int32_t type = 0;   // a `Reward::Type`
    int32_t ident = 0;  // the id of a thing, like a material or a skill card; the type of an amount
    int32_t count = 0;
    int32_t materialType = 0;  // the type of a material, and 0 for anything else
    std::string name{}, iconPath{};
};

inline Protocol::Packet_S2C_ActivityChest activityChest;  // contents of the chest that the player has opened last
// Reply when the player pays gold to end the countdown for the next place in his storage: above 0 in `result` if
// accepted.
inline Protocol::Packet_S2C_AccelerateWarehouseCell s_accelerateWarehouseCell;
inline Protocol::Packet_S2C_UnbindWarehouseCell s_unbindWarehouseCell;  // never read
inline bool isAddSuc = false;        // true if the player's last purchase of a place in his storage was successful
inline int32_t resStorageIndex = 0;  // the cell that is selected in `CCResStorageDialog`
// The player's materials and other resources, by category.
inline std::map<int32_t, std::vector<LoadResWareHouseItem>> s_loadResourceWarehouse;
inline int32_t storageIndex = 0;  // the item that is selected in `CCStorageDialog`

}  // namespace GlobelValue
