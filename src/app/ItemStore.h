// The items that the player owns, as handlers change them and screens look them up. Lists of them by what they are good
// for come from `G::getEqItems` and its like.
#pragma once
#include "net/messages/items.h"

namespace ItemStore {

using Details = Protocol::Packet_S2C_LoadSingleEquipmentInfo;

// Null where the player has no such item, and where the server has not told its details yet.
ItemData* find(uint32_t uniqueId);
Details* findDetails(uint32_t uniqueId);

// Then it can't be sold or used up, also as long as it is being unlocked.
bool isLocked(Details& details);
bool isLocked(const ItemData& item);

void add(const ItemData& item);
void add(const ItemData& item, const Details& details);
void keepDetails(const Details& details);
void sort();
// Without it the store has one place more, unless the item was not in it yet.
void remove(uint32_t uniqueId);
void removeUncounted(uint32_t uniqueId);
void countStored(int change);
void countNew();  // one more, where there is a place

// What the table says of a piece at a level of strengthening.
Details detailsOf(int itemId, int level = 1);
void setLevel(Details& details, int itemId, int level);

}  // namespace ItemStore
