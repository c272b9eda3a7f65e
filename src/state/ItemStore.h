// Finds and changes the player's items.
#pragma once
#include "net/messages/items.h"

namespace ItemStore {

using Details = Protocol::Packet_S2C_LoadSingleEquipmentInfo;

// find() returns null if the player doesn't have the item, findDetails() if the item's details are unknown.
ItemData* find(uint32_t uniqueId);
Details* findDetails(uint32_t uniqueId);

// True if the player has locked the item. Then it can't be sold, used up for another item, or lowered in level. It
// stays locked for some time after he unlocks it. If this time is over, the call also removes the lock.
bool isLocked(Details& details);
bool isLocked(const ItemData& item);
bool isFullyLocked(const ItemData& item);  // then it can't be recast, either

void add(const ItemData& item);
void add(const ItemData& item, const Details& details);
void keepDetails(const Details& details);
void sort();
// Unlike remove(), removeUncounted() never changes the number of used places in the warehouse.
void remove(uint32_t uniqueId);
void removeUncounted(uint32_t uniqueId);
void countStored(int change);
void countNew();  // adds one to the used places, unless the warehouse is full

// The values of an item at a level of strengthening, calculated from the table.
Details detailsOf(int itemId, int level = 1);
void setLevel(Details& details, int itemId, int level);

}  // namespace ItemStore
