// Finds and changes the player's items. `G::getEqItems` and similar functions list the items that are suitable for an
// action.
#pragma once
#include "net/messages/items.h"

namespace ItemStore {

using Details = Protocol::Packet_S2C_LoadSingleEquipmentInfo;

// Return null if the player doesn't have the item. findDetails() also returns null if the server hasn't sent the item's
// details yet.
ItemData* find(uint32_t uniqueId);
Details* findDetails(uint32_t uniqueId);

// True if the item can't be sold or used up. It stays locked for a while after the player has asked to unlock it.
bool isLocked(Details& details);
bool isLocked(const ItemData& item);

void add(const ItemData& item);
void add(const ItemData& item, const Details& details);
void keepDetails(const Details& details);
void sort();
// remove() also frees the item's place in the warehouse. removeUncounted() is for items that the player wears, and for
// callers that count the places themselves.
void remove(uint32_t uniqueId);
void removeUncounted(uint32_t uniqueId);
void countStored(int change);
void countNew();  // adds one to the used places, unless the warehouse is full

// The values of a piece of equipment at a level of strengthening, calculated from the table.
Details detailsOf(int itemId, int level = 1);
void setLevel(Details& details, int itemId, int level);

}  // namespace ItemStore
