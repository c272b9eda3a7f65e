// Functions and constants for the dialogs of etchings. The player puts etchings into the notches of his equipment.
#pragma once
#include <algorithm>

#include "config/lookups/equipment.h"
#include "features/items/ItemGridPanel.h"
#include "state/etchings.h"
#include "web/CCReourceManager.h"

namespace Etchings {
constexpr uint32_t Notches = 3;
enum Quality { Plain = 1, Fine };

inline CCXMLData rowOf(const Protocol::EtchedInfo& one) {
    return CCDataTools::getEtchXmlInfo(int(one.kind), int(one.etchId));
}
inline std::string pictureOf(const Protocol::EtchedInfo& one) { return "Image/Item/" + rowOf(one).text("icon"); }
inline CCSprite* spriteOf(const Protocol::EtchedInfo& one) {
    return CCReourceManager::spriteWithFile(pictureOf(one), "d756.png");
}
// The cell's id is its position in the grid, counted from 1.
inline CCMenuItem* addCell(IconGrid& grid, const Protocol::EtchedInfo& one) {
    return grid.addCell(spriteOf(one), spriteOf(one), uint32_t(grid.size()) + 1);
}
// Equal etchings have the same key.
using Key = std::pair<uint32_t, uint32_t>;
inline Key keyOf(const Protocol::EtchedInfo& one) { return {one.kind, one.etchId}; }
// Returns one entry for each etching in the storage, but at most 999 from a stack. Otherwise a huge number from the
// server could fill the memory.
inline std::vector<Protocol::EtchedInfo> singles() {
    std::vector<Protocol::EtchedInfo> all;
    for (const auto& stack : G::etchedsStorageAll) all.insert(all.end(), std::min(stack.count, 999u), stack);
    return all;
}
}  // namespace Etchings
